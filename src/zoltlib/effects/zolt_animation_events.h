#pragma once
#include "engine/core/records/named_enum.h"
#include "engine/scene/animator.h"

namespace ostrel {

// A value that a parameter of the animator must have.
struct AnimatorParam {
    NAMED_MEMBER_ENUM(PARAMTYPE, Bool, Float, Int)
    std::string paramName;
    PARAMTYPE paramType = PARAMTYPE::Bool;
    int value_int = 0;
    float value_float = 0;
    bool value_bool = false;
    std::optional<int> paramID;  // none: the animator lacks it, and it always holds

    bool Holds(const engine::Animator& animator) const;
    std::string Label() const;
};

// A mark in one state. It fires once, and again only after the state has run to its end and is entered anew.
struct ZOLTANIMEVENT {
    enum class VALUETYPE { Int, Float, String, Transform };
    int layer = 0;
    std::string stateName;
    float fireAt01 = 0;
    // For the listeners.
    VALUETYPE valType = VALUETYPE::Int;
    int value_int = 0;
    float value_float = 0;
    std::string value_string;
    engine::Ref<engine::Object> value_transform;

    bool checkParams = false;
    std::vector<AnimatorParam> paramsToCheck;

    engine::Ref<engine::Animator> anim;
    bool endReached = false, fired = false;
    float curAnimNormalizedTime = 0;

    void Reset() { fired = false; }
    engine::Animator* GetAnimator() const { return anim.Get(); }
    std::string Label() const;
};

// Watches the animator below it for marks.
class ZoltAnimationEvents : public engine::Component {
public:
    engine::Event<const ZOLTANIMEVENT&> fireEvent;
    bool isEnabled = true;
    std::vector<ZOLTANIMEVENT> events;

    void FireEvent(ZOLTANIMEVENT& mark);
    void ResetAllEvents();
    void OnStart() override;
    void OnFrame() override;

private:
    void Watch(ZOLTANIMEVENT& mark);
};

}  // namespace ostrel
