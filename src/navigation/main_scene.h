#pragma once

namespace engine {
class Interface;
class Object;
}  // namespace engine

namespace ostrel {

void RegisterNavigationPanels();

// The interface of the main scene: start screen, user panel, side menu, from back to front.
void AddMainScene(engine::Interface& interface, engine::Object& scene);

}  // namespace ostrel
