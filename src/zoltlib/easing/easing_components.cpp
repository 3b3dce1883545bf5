#include "zoltlib/easing/easing_components.h"

#include "engine/core/text/numbers.h"
#include "engine/scene/space.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "zoltlib/easing/easing_manager.h"

namespace ostrel {

void Easing_Mover_FromTo::EaseMe() {
    Easing::easeToPosition(GetObject(), from, to, duration, easingFunction)
        ->setDelay(startDelay)
        .setAnimationCurveName(customAnimationCurve);
}

struct AllEasings::Parts : engine::HasParts {
    UI_PARTS(engine::Slider, timeSlider);
    UI_PARTS(engine::Label, timeLabel);
    UI_PARTS(engine::Toggle, loopToggle);
    UI_PARTS(engine::Button, pauseButton);
    UI_PARTS(engine::Object, curves);
    UI_PARTS(engine::Template, curve);
};

AllEasings::AllEasings() : m_parts(std::make_unique<Parts>()) {
    AddParts(*m_parts);
}
AllEasings::~AllEasings() = default;

void AllEasings::OnStart() {
    if (obj) m_rest = engine::PositionOf(*obj);
    m_parts->timeSlider->SetValueWithoutNotify(easingTime);
    m_parts->timeSlider->onChanged.Add(this, [this](float value) { easingTime = engine::RoundHalfEven(value, 2); });
    m_parts->loopToggle->SetOnWithoutNotify(loop);
    m_parts->loopToggle->onChanged.Add(this, [this](bool isOn) { loop = isOn; });
    m_parts->pauseButton->onClick.Add(this, EasingManager::togglePause);
    const std::vector<std::string> labels = EasingManager::easingLabels();
    for (auto number = static_cast<size_t>(EasingType::Linear); number < labels.size(); ++number) {
        auto& button = *engine::Instantiate(*m_parts->curve, *m_parts->curves)->Get<engine::Button>();
        button.SetText(labels[number]);
        button.onClick.Add(this, [this, number] { Lift(static_cast<EasingType>(number)); });
    }
}

void AllEasings::OnFrame() {
    m_parts->timeLabel->SetText("Easing Time: " + engine::ToText(easingTime));
    m_parts->pauseButton->SetText(EasingManager::isPaused() ? "Continue" : "Pause");
}

void AllEasings::Lift(EasingType type) {
    EasingManager::removeAllEasings();
    if (!obj) return;
    Easing::easeToPosition(*obj, m_rest, m_rest + glm::vec3(0, 5, 0), easingTime, type)
        ->loopMe(loop ? EasingLoopType::Loop : EasingLoopType::None);
}

void ChainedEasings::OnStart() {
    if (!targetObject) return;
    constexpr EasingType kType = EasingType::BackInCubic;
    const EasingPtr rise = Easing::moveTo(*targetObject, {0, 3, 0}, 2, kType);
    const EasingPtr slide = Easing::moveTo(*targetObject, {3, 3, 0}, 2, kType);
    const EasingPtr turn = Easing::rotateTo(*targetObject, engine::FromEulerDegrees({0, 280, 0}), 1, kType);
    slide->setDelay(3);
    turn->setDelay(4);
    rise->queueEasing(slide).queueEasing(turn);
}

}  // namespace ostrel
