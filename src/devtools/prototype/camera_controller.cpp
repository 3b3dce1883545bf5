#include "devtools/prototype/camera_controller.h"

#include "engine/gfx/stage/material.h"
#include "engine/scene/space.h"
#include "engine/ui/interface.h"

namespace ostrel::prototype {

void CameraController::OnStart() {
    distanceTransform = GetObject().Child(0);
    distanceTransform->GetTransform().position = {0, MinUp, -MaxDistance};
    LightRigAnimator = LightRigOrigin->Get<engine::Animator>();
}

engine::Camera CameraController::cam() const {
    engine::Camera camera{.fieldOfView = m_fieldOfView};
    if (!distanceTransform) return camera;
    camera.position = engine::PositionOf(*distanceTransform);
    camera.LookAt(camera.position + GetObject().GetTransform().WorldRotation() * engine::kForward);
    return camera;
}

void CameraController::SetRotation(float degrees) {
    m_degrees = degrees - 360 * std::floor(degrees / 360);
    GetObject().GetTransform().SetEulerDegrees({0, m_degrees, 0});
}

float CameraController::Remap(float value, float from1, float to1, float from2, float to2) {
    return (value - from1) * (to2 - to1) / (from2 - from1) + to1;
}

void CameraController::OnFrame() {
    if (autoRotation) SetRotation(m_degrees + autoRotateSpeed * GetWorld().GetClock().Delta());
    FollowZoom();
    FollowLightSwitch();
}

void CameraController::FollowZoom() {
    glm::vec3& place = distanceTransform->GetTransform().position;
    const float distance = -place.z, zoom = std::clamp(zoomI, 0.0f, 1.0f);
    place = {0, glm::mix(MinUp, MaxUp, zoom), -glm::mix(MaxDistance, MinDistance, zoom)};
    m_fieldOfView = Remap(distance, MinDistance, MinFocal, MaxDistance, MaxFocal);
    engine::Material::SetGlobalFloat("DetailIntensity", Remap(distance, MinDistance, -0.5f, MaxDistance, 1));
}

void CameraController::FollowLightSwitch() {
    auto& interface = engine::Interface::Of(GetWorld());
    const bool isForControl = interface.GetFocus().Selected();  // which it presses
    if (interface.GetInput().WasPressed(engine::Key::Space) && !isForControl) bDarkSet = !bDarkSet;
    if (std::exchange(bLastSetState, bDarkSet) == bDarkSet) return;
    // A change that is interrupted goes back from where it stands.
    const engine::AnimatorStateInfo state = LightRigAnimator->CurrentState();
    const bool isChanging = !state.IsName("NewState") && state.normalizedTime < 1;
    LightRigAnimator->Play(bDarkSet ? "DarkSet" : "LightSet", 0, isChanging ? 1 - state.normalizedTime : 0);
}

void AmbientLight::OnFrame() {
    engine::Material::SetGlobalFloat("AmbientValue", AmbientLightValue);
}

void PointLightFixer::OnStart() {
    light = Get<PointLight>();
    range = light->range / engine::WorldScale(GetObject()).x;
}

void PointLightFixer::OnFrame() {
    light->range = range * engine::WorldScale(GetObject()).x;
}

}  // namespace ostrel::prototype
