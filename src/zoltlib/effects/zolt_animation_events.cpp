#include "zoltlib/effects/zolt_animation_events.h"

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {
namespace {

engine::Animator::Parameter ExpectedValue(const AnimatorParam& condition) {
    if (condition.paramType == AnimatorParam::PARAMTYPE::Bool) return condition.value_bool;
    if (condition.paramType == AnimatorParam::PARAMTYPE::Float) return condition.value_float;
    return condition.value_int;
}

}  // namespace

bool AnimatorParam::Holds(const engine::Animator& animator) const {
    const auto* value = paramID ? animator.FindParameter(*paramID) : nullptr;
    return !value || *value == ExpectedValue(*this);
}

std::string AnimatorParam::Label() const {
    return std::visit(
        [this](auto value) { return engine::Format("{0}: {1}=={2}", engine::MemberName(paramType), paramName, value); },
        ExpectedValue(*this));
}

std::string ZOLTANIMEVENT::Label() const {
    const std::string values[] = {engine::ToText(value_int), engine::ToText(value_float), value_string,
                                  value_transform ? value_transform->Name() : "NULL"};
    std::string label = engine::Format("T: {0} | L: {1} | S: {2} | V: {3}", engine::ToFixed(fireAt01, 3), layer,
                                       stateName, values[static_cast<size_t>(valType)]);
    if (checkParams)
        for (const AnimatorParam& condition : paramsToCheck) label += " | " + condition.Label();
    return label;
}

void ZoltAnimationEvents::OnStart() {
    auto* animator = GetObject().GetInChildren<engine::Animator>();
    if (!animator) return;
    for (ZOLTANIMEVENT& mark : events) {
        mark.anim = animator;
        for (AnimatorParam& condition : mark.paramsToCheck)
            if (ZoltUtils::HasParameter(*animator, condition.paramName))
                condition.paramID = engine::Animator::StringToHash(condition.paramName);
            else
                engine::LogError(engine::Format("WARNING: param '{0}' does not exist in animator '{1}'",
                                                condition.paramName, animator->GetObject().Name()));
    }
}

void ZoltAnimationEvents::OnFrame() {
    for (size_t i = 0; isEnabled && i < events.size(); ++i)
        if (events[i].anim) Watch(events[i]);
}

void ZoltAnimationEvents::Watch(ZOLTANIMEVENT& mark) {
    const auto holds = [&](const AnimatorParam& condition) { return condition.Holds(*mark.anim); };
    if (mark.checkParams && !std::ranges::all_of(mark.paramsToCheck, holds)) return;
    const engine::AnimatorStateInfo state = mark.anim->CurrentState(mark.layer);
    if (!state.IsName(mark.stateName)) return;
    const float time = mark.curAnimNormalizedTime = state.normalizedTime;
    if (time < 1 && mark.endReached) mark.fired = false;
    mark.endReached = time >= 1;
    if (!mark.fired && time >= mark.fireAt01) FireEvent(mark);
}

void ZoltAnimationEvents::FireEvent(ZOLTANIMEVENT& mark) {
    fireEvent.Raise(mark);
    mark.fired = true;
}

void ZoltAnimationEvents::ResetAllEvents() {
    for (ZOLTANIMEVENT& mark : events) mark.Reset();
}

}  // namespace ostrel
