#pragma once

namespace engine {
class Object;
class World;
}  // namespace engine

namespace ostrel {

// The shared library at work: the scenes "Showcase" and "ShowcaseCurves", with a fade between them.
void RegisterShowcase(engine::World& world);
void BuildShowcase(engine::Object& scene);

}  // namespace ostrel
