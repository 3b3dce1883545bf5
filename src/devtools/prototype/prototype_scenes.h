#pragma once

namespace engine {
class Object;
}

namespace ostrel {

void RegisterPrototypePanels();
void AddPrototypeScene(engine::Object& scene);
void AddShaderToolsScene(engine::Object& scene);

}  // namespace ostrel
