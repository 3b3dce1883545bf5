#pragma once

namespace engine {
class Object;
}

namespace ostrel {

void RegisterKitBuilderPanels();
// The screen, and what works for it while it is hidden.
void AddKitBuilder(engine::Object& scene);

}  // namespace ostrel
