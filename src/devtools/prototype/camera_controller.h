#pragma once
#include "engine/core/findable.h"
#include "engine/gfx/stage/camera.h"
#include "engine/scene/animator.h"

namespace ostrel::prototype {

// The rig that carries the camera around the shirt, on its first child. Space changes between light and dark.
class CameraController : public engine::Component, public engine::Findable<CameraController> {
public:
    float MinDistance = 1.1f, MaxDistance = 2.2f;
    float MinUp = 1.2f, MaxUp = 1.38f;
    float MinFocal = 20, MaxFocal = 25;
    bool autoRotation = true;
    float autoRotateSpeed = 10;  // degrees a second
    float zoomI = 0;             // 0 far, 1 near
    engine::Ref<engine::Object> LightRigOrigin;
    bool bDarkSet = false;

    engine::Camera cam() const;
    float GetRotation() const { return m_degrees; }
    void SetRotation(float degrees);
    static float Remap(float value, float from1, float to1, float from2, float to2);
    void LerptoDark() {}
    void LerptoWhite() {}

    void OnStart() override;
    void OnFrame() override;

private:
    void FollowZoom();
    void FollowLightSwitch();

    engine::Ref<engine::Object> distanceTransform;
    engine::Ref<engine::Animator> LightRigAnimator;
    bool bLastSetState = false;
    float m_degrees = 0, m_fieldOfView = 25;
};

class AmbientLight : public engine::Component {
public:
    float AmbientLightValue = 1;
    void OnStart() override { OnFrame(); }
    void OnFrame() override;
};

struct PointLight : engine::Component {
    float range = 10;
};

// The reach of the light beside it follows the size of its object.
class PointLightFixer : public engine::Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    engine::Ref<PointLight> light;
    float range = 0;  // at size 1
};

}  // namespace ostrel::prototype
