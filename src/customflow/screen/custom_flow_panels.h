#pragma once

namespace engine {
class Object;
}

namespace ostrel {

void RegisterCustomFlowPanels();
void AddCustomFlow(engine::Object& scene);  // its screen and its inbox

}  // namespace ostrel
