#pragma once
#include "engine/scene/colliders.h"

namespace ostrel {

// Makes few meshes out of many: one part for each material, in renderers that 16-bit indices can address.
class ZoltMeshCombiner {
public:
    using OnColliderPreserved = std::function<void(engine::Collider& source, engine::Collider& copy)>;
    static constexpr size_t kMostVertices = 65534;  // a single larger part gets a renderer to itself

    // "MergedObject", beside the first of them; colliders are always copied. The sources stay. Null without any.
    static engine::Object* Merge(const std::vector<engine::Object*>& objects,
                                 const OnColliderPreserved& onCollider = {});
    // That part alone, with the vertices that it uses, in the order of their first use.
    static engine::Shared<engine::Mesh> RemoveUnusedVertices(const engine::Mesh& mesh, size_t part);
    static std::string GetTimestamp();  // seconds since 1970
};

}  // namespace ostrel
