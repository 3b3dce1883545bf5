#include "configurator3d/ui/ar/ar_platform.h"

namespace ostrel {
namespace {

bool IsInsideOutline(glm::vec2 point, const std::vector<glm::vec2>& outline) {
    bool isInside = false;
    for (size_t i = 0; i < outline.size(); ++i) {
        const glm::vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        const bool isLevel = (a.y > point.y) != (b.y > point.y);
        if (isLevel && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y)) isInside = !isInside;
    }
    return isInside;
}

}  // namespace

std::optional<glm::vec3> RayCastPlanes(const engine::Ray& ray, const std::vector<ArPlane>& planes) {
    if (ray.direction.y == 0) return std::nullopt;
    std::optional<glm::vec3> hit;
    float nearest = std::numeric_limits<float>::max();
    for (const ArPlane& plane : planes) {
        const float distance = (plane.height - ray.origin.y) / ray.direction.y;
        const glm::vec3 point = ray.origin + ray.direction * distance;
        if (distance < 0 || distance >= nearest || !IsInsideOutline({point.x, point.z}, plane.outline)) continue;
        nearest = distance;
        hit = point;
    }
    return hit;
}

ScriptedArPlatform::ScriptedArPlatform()
    : m_room(engine::MakeShared<engine::Texture>(engine::Picture(1, 1, {150, 154, 160, 255}))) {
    camera.position = {0, 1.5f, 3.5f};
    camera.fieldOfView = 50;
    camera.LookAt({0, 0.7f, 0});
}

void PermissionsManager::RequestCamera(std::function<void(bool)> answer) {
    auto* platform = IArPlatform::Find();
    platform ? platform->RequestCamera(std::move(answer)) : answer(false);
}

}  // namespace ostrel
