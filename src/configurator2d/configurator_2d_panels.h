#pragma once

namespace engine {
class Object;
}

namespace ostrel {

void RegisterConfigurator2DPanels();
// The screen, still unbuilt, and what makes the pictures of products.
void AddConfigurator2D(engine::Object& scene);

}  // namespace ostrel
