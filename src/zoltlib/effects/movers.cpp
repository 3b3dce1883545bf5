#include "zoltlib/effects/movers.h"

#include "engine/scene/scene_camera.h"
#include "engine/scene/space.h"

namespace ostrel {

void ZoltFloater::OnFrame() {
    const engine::Clock& clock = GetWorld().GetClock();
    floatMultiplier = std::min(floatMultiplier + clock.Delta(), 1.0f);
    floatingOffset.y = floatMultiplier * yAmount * static_cast<float>(std::sin(clock.Time() * ySpeed));
    engine::Transform& pose = GetObject().GetTransform();
    pose.position = startingLocPos;
    pose.SetWorldPosition(pose.WorldPosition() + floatingOffset);
}

void ZoltLookAtCamera::OnStart() {
    if (targetToLook) return;
    if (const auto* camera = engine::SceneCamera::Main()) SetTarget(&camera->GetObject());
}

glm::quat ZoltLookAtCamera::UpdateTargetRotation() const {
    glm::vec3 direction = engine::DirectionOrZero(engine::PositionOf(*targetToLook) - engine::PositionOf(GetObject()));
    glm::vec2 limits = glm::sin(glm::radians(minMaxInclinationX));
    if (invertDirection) {
        direction = -direction;
        limits = {-limits.y, -limits.x};
    }
    if (direction == glm::vec3(0)) direction = engine::kForward;
    direction.y = std::min(std::max(direction.y, limits.x), limits.y);
    return engine::LookRotation(direction);
}

void ZoltLookAtCamera::Turn(float amount) {
    engine::Transform& pose = GetObject().GetTransform();
    if (targetToLook) pose.SetWorldRotation(glm::slerp(pose.WorldRotation(), UpdateTargetRotation(), amount));
}

void ZoltLookAtCamera::OnFrame() {
    Turn(std::clamp(GetWorld().GetClock().Delta() * lerpSpeed, 0.0f, 1.0f));
}

void SetAnimatorState::OnValidate() {
    if (!isLoopPingPong) direction = 1;
}

void SetAnimatorState::OnWake() {
    if (!engine::SceneSettings::IsEdited()) GetObject().DestroyComponent(*this);
}

}  // namespace ostrel
