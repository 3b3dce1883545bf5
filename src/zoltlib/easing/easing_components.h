#pragma once
#include "zoltlib/easing/easing.h"

namespace engine {
class Button;
class Label;
class Slider;
class Toggle;
}  // namespace engine

namespace ostrel {

// A tween that is set up in a scene, and started by some event.
class Easing_Helper : public engine::Component {
public:
    EasingType easingFunction = EasingType::Custom;
    std::string customAnimationCurve;
    float startDelay = 0;
    float duration = 0;
    SCENE_FIELDS(easingFunction, customAnimationCurve, startDelay, duration)
    virtual void EaseMe() {}
};

class Easing_Mover_FromTo : public Easing_Helper {
public:
    glm::vec3 from{0}, to{0};
    SCENE_FIELDS_WITH_BASE(Easing_Helper, from, to)
    void EaseMe() override;
};

// A demonstration, the panel "AllEasings": each button lifts `obj` along its curve.
class AllEasings : public engine::Component {
public:
    engine::Ref<engine::Object> obj;
    float easingTime = 1;
    bool loop = false;
    SCENE_FIELDS(obj, easingTime, loop)

    AllEasings();
    ~AllEasings() override;
    void OnStart() override;
    void OnFrame() override;

private:
    void Lift(EasingType type);
    struct Parts;
    std::unique_ptr<Parts> m_parts;
    glm::vec3 m_rest{0};
};

// A demonstration: two tweens that wait for a third.
class ChainedEasings : public engine::Component {
public:
    engine::Ref<engine::Object> targetObject;
    SCENE_FIELDS(targetObject)
    void OnStart() override;
};

}  // namespace ostrel
