#include "engine/scene/colliders.h"

#include "engine/scene/shapes.h"
#include "engine/scene/space.h"

namespace engine {
namespace {

template <class T>
T& AddLike(const T& source, Object& object) {
    T& copy = *object.Add<T>();
    copy.material = source.material;
    copy.SetEnabled(source.IsEnabled());
    return copy;
}

std::vector<Collider*> ActiveColliders(World& world, uint32_t layers) {
    std::vector<Collider*> colliders = ComponentsBelow<Collider>(world.Root());
    std::erase_if(colliders,
                  [&](const Collider* c) { return !c->IsEnabled() || !(layers >> c->GetObject().layer & 1); });
    return colliders;
}

// Two convex shapes are apart when their shadows on some axis are. The box's own three axes are tested by the caller.
bool IsCutByBox(const glm::vec3 (&corners)[3], glm::vec3 centre, glm::vec3 halfSize) {
    const glm::vec3 a = corners[0] - centre, b = corners[1] - centre, c = corners[2] - centre;
    const auto separates = [&](glm::vec3 axis) {
        const float reach = glm::dot(halfSize, glm::abs(axis));
        const auto [least, most] = std::minmax({glm::dot(a, axis), glm::dot(b, axis), glm::dot(c, axis)});
        return least > reach || most < -reach;
    };
    for (const glm::vec3 edge : {b - a, c - b, a - c})
        for (const glm::vec3 side : {glm::vec3(1, 0, 0), kUp, kForward})
            if (separates(glm::cross(edge, side))) return false;
    return !separates(glm::cross(b - a, c - a));
}

}  // namespace

Shared<Mesh> BoxCollider::Surface() const {
    return BoxMesh(size, centre);
}

Collider& BoxCollider::CopyTo(Object& object) const {
    BoxCollider& copy = AddLike(*this, object);
    copy.centre = centre;
    copy.size = size;
    return copy;
}

Shared<Mesh> CapsuleCollider::Surface() const {
    return CapsuleMesh(radius, height, axis, centre);
}

Collider& CapsuleCollider::CopyTo(Object& object) const {
    CapsuleCollider& copy = AddLike(*this, object);
    copy.centre = centre;
    copy.radius = radius;
    copy.height = height;
    copy.axis = axis;
    return copy;
}

Collider& MeshCollider::CopyTo(Object& object) const {
    MeshCollider& copy = AddLike(*this, object);
    copy.mesh = mesh;
    return copy;
}

std::optional<ColliderHit> Raycast(World& world, const Ray& ray, float farthest, uint32_t layers) {
    std::optional<ColliderHit> nearest;
    for (Collider* collider : ActiveColliders(world, layers)) {
        const Shared<Mesh> surface = collider->Surface();
        if (!surface) continue;
        const glm::mat4 back = glm::inverse(collider->GetObject().GetTransform().ToWorld());
        auto hit =
            surface->Hit({glm::vec3(back * glm::vec4(ray.origin, 1)), glm::mat3(back) * ray.direction}, farthest);
        if (!hit) continue;
        farthest = hit->distance;
        hit->position = ray.origin + ray.direction * hit->distance;
        hit->normal = glm::normalize(glm::transpose(glm::mat3(back)) * hit->normal);
        nearest = ColliderHit{*hit, collider};
    }
    return nearest;
}

OverlapQuery::OverlapQuery(World& world, uint32_t layers) {
    for (const Collider* collider : ActiveColliders(world, layers)) {
        const Shared<Mesh> surface = collider->Surface();
        if (!surface) continue;
        const glm::mat4 place = collider->GetObject().GetTransform().ToWorld();
        const std::vector<uint32_t>& indices = surface->Triangles().indices;
        Body body{std::vector<Triangle>(indices.size() / 3), collider->IsSolid()};
        for (size_t i = 0; i < body.triangles.size() * 3; ++i) {
            Triangle& triangle = body.triangles[i / 3];
            triangle.corners[i % 3] = place * glm::vec4(surface->Vertices()[indices[i]].position, 1);
            triangle.bounds.Add(triangle.corners[i % 3]);
        }
        m_bodies.push_back(std::move(body));
    }
}

bool OverlapQuery::Touches(glm::vec3 centre, glm::vec3 halfSize) const {
    halfSize += 1e-4f * glm::length(halfSize);  // a face that lies in the box's own must not be lost to rounding
    const glm::vec3 low = centre - halfSize, high = centre + halfSize;
    const auto touches = [&](const Triangle& triangle) {
        const Bounds& around = triangle.bounds;
        return around.min.x <= high.x && around.max.x >= low.x && around.min.y <= high.y && around.max.y >= low.y &&
               around.min.z <= high.z && around.max.z >= low.z && IsCutByBox(triangle.corners, centre, halfSize);
    };
    const auto isBehind = [&](const Triangle& triangle) {
        const auto& [a, b, c] = triangle.corners;
        return glm::dot(glm::cross(b - a, c - a), centre - a) <= 0;
    };
    return std::ranges::any_of(m_bodies, [&](const Body& body) {
        return std::ranges::any_of(body.triangles, touches) ||
               (body.isSolid && std::ranges::all_of(body.triangles, isBehind));
    });
}

}  // namespace engine
