#include "engine/gfx/stage/camera.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {
namespace {

// Numbers that place a view in its picture: the viewport's middle and half size in clip space, the tangents of half its
// angles or, without perspective, half its sizes.
struct Frame {
    glm::vec2 middle, half, reach;
};

Frame FrameOf(const Camera& camera, float aspect) {
    const glm::vec2 size = glm::max(camera.viewportMax - camera.viewportMin, glm::vec2(1e-4f));
    const float height = camera.isOrthographic ? camera.size : std::tan(glm::radians(camera.fieldOfView) / 2);
    return {camera.viewportMin + camera.viewportMax - 1.0f, size, {height * aspect * size.x / size.y, height}};
}

}  // namespace

void Camera::LookAt(glm::vec3 target) {
    const glm::vec3 ahead = target - position;
    if (glm::length(ahead) < 1e-6f) return;
    const bool vertical = std::abs(ahead.x) + std::abs(ahead.z) < 1e-5f * std::abs(ahead.y);
    rotation = glm::quatLookAt(glm::normalize(ahead), vertical ? glm::vec3(0, 0, -1) : glm::vec3(0, 1, 0));
}

void Camera::RotateAround(glm::vec3 point, glm::vec3 axis, float degrees) {
    const glm::quat turn = glm::angleAxis(glm::radians(degrees), glm::normalize(axis));
    position = point + turn * (position - point);
    rotation = glm::normalize(turn * rotation);
}

glm::mat4 Camera::ToClip(float aspect) const {
    const Frame frame = FrameOf(*this, aspect);
    const glm::vec2 scale = frame.half / frame.reach;
    const float depth = farthest - nearest;
    glm::mat4 lens(0);
    lens[0][0] = scale.x;
    lens[1][1] = scale.y;
    if (isOrthographic) {
        lens[2][2] = -2 / depth;
        lens[3] = {frame.middle, -(farthest + nearest) / depth, 1};
    } else {
        lens[2] = {-frame.middle, -(farthest + nearest) / depth, -1};
        lens[3][2] = -2 * farthest * nearest / depth;
    }
    return lens * glm::mat4_cast(glm::conjugate(rotation)) * glm::translate(glm::mat4(1), -position);
}

glm::vec3 Camera::ToPicture(glm::vec3 world, float aspect) const {
    const Frame frame = FrameOf(*this, aspect);
    const glm::vec3 seen = glm::conjugate(rotation) * (world - position);
    const float ahead = -seen.z, width = isOrthographic ? 1 : ahead;
    return {(glm::vec2(seen) / width / frame.reach * frame.half + frame.middle) * 0.5f + 0.5f, ahead};
}

glm::vec3 Camera::FromPicture(glm::vec3 point, float aspect) const {
    const Frame frame = FrameOf(*this, aspect);
    const glm::vec2 at = (glm::vec2(point) * 2.0f - 1.0f - frame.middle) / frame.half * frame.reach;
    return position + rotation * glm::vec3(at * (isOrthographic ? 1 : point.z), -point.z);
}

Ray Camera::RayThrough(glm::vec2 point, float aspect) const {
    const glm::vec3 from = FromPicture({point, nearest}, aspect);
    return {from, glm::normalize(FromPicture({point, farthest}, aspect) - from)};
}

}  // namespace engine
