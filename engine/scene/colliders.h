#pragma once
#include <optional>

#include "engine/core/component.h"
#include "engine/gfx/stage/mesh.h"

// Shapes that rays and boxes can be held against. Nothing falls or bounces.
namespace engine {

struct PhysicsMaterial : Asset {};

class RigidBody : public Component {
public:
    bool isKinematic = false;
    bool usesGravity = true;
};

class Collider : public Component {
public:
    Shared<PhysicsMaterial> material;

    virtual Shared<Mesh> Surface() const = 0;  // in the coordinates of its object; may be none
    virtual bool IsSolid() const { return true; }
    virtual Collider& CopyTo(Object& object) const = 0;
};

class BoxCollider : public Collider {
public:
    glm::vec3 centre{0}, size{1};
    Shared<Mesh> Surface() const override;
    Collider& CopyTo(Object& object) const override;
};

class CapsuleCollider : public Collider {
public:
    glm::vec3 centre{0};
    float radius = 0.5f;
    float height = 1;  // with both caps
    int axis = 1;      // x, y or z
    Shared<Mesh> Surface() const override;
    Collider& CopyTo(Object& object) const override;
};

// Only the surface: what lies wholly inside does not touch it.
class MeshCollider : public Collider {
public:
    explicit MeshCollider(Shared<Mesh> shape = {}) : mesh(std::move(shape)) {}
    Shared<Mesh> mesh;
    Shared<Mesh> Surface() const override { return mesh; }
    bool IsSolid() const override { return false; }
    Collider& CopyTo(Object& object) const override;
};

struct ColliderHit : RayHit {
    Ref<Collider> collider;
};

// The nearest hit on the active colliders of those layers; `farthest` counts in lengths of the ray's direction.
std::optional<ColliderHit> Raycast(World& world, const Ray& ray, float farthest = 1e30f, uint32_t layers = ~0u);

// The active colliders of some layers as they stand now, for many questions.
class OverlapQuery {
public:
    OverlapQuery(World& world, uint32_t layers);
    bool Touches(glm::vec3 centre, glm::vec3 halfSize) const;  // an upright box

private:
    struct Triangle {
        glm::vec3 corners[3];
        Bounds bounds;
    };
    struct Body {
        std::vector<Triangle> triangles;
        bool isSolid = false;  // and then convex
    };
    std::vector<Body> m_bodies;
};

}  // namespace engine
