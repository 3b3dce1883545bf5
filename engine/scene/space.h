#pragma once
#include <vector>

#include "engine/gfx/stage/mesh_renderer.h"

// Poses and searches in a tree of 3D objects.
namespace engine {

inline constexpr glm::vec3 kForward{0, 0, 1};
inline constexpr glm::vec3 kUp{0, 1, 0};

// Turns kForward into `forward`. No rotation for a direction of length 0.
glm::quat LookRotation(glm::vec3 forward, glm::vec3 up = kUp);
glm::vec3 DirectionOrZero(glm::vec3 vector);

inline glm::vec3 PositionOf(const Object& object) {
    return object.GetTransform().WorldPosition();
}
glm::vec3 WorldScale(const Object& object);  // exact while nothing is both turned and stretched
// Keeps position, rotation and size in the world. False when `parent` is the object, or lies below it.
bool Reparent(Object& object, Object& parent);
// Where objects without a parent of their own go: the active scene.
Object& SceneRoot(World& world);

enum class Inactive { Without, With };

// The object and all below it, parents first.
std::vector<Object*> ObjectsBelow(Object& root, Inactive inactive = Inactive::Without);

template <class T>
std::vector<T*> ComponentsBelow(Object& root, Inactive inactive = Inactive::Without) {
    std::vector<T*> found;
    for (const Object* object : ObjectsBelow(root, inactive))
        for (const auto& component : object->Components())
            if (auto* wanted = dynamic_cast<T*>(component.get())) found.push_back(wanted);
    return found;
}

Bounds WorldBounds(const std::vector<MeshRenderer*>& renderers);

}  // namespace engine
