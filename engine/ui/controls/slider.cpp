#include "engine/ui/controls/slider.h"

namespace engine {
namespace {
constexpr float kKnob = 28, kTrack = 6;
}

Slider::Slider() : m_knob(Theme::Self().GetBox("knob")) {}

float Slider::Fitting(float value) const {
    if (m_step > 0) value = m_least + std::round((value - m_least) / m_step) * m_step;
    return std::clamp(value, m_least, std::max(m_least, m_most));
}

void Slider::SetValueWithoutNotify(float value) {
    value = Fitting(value);
    if (m_value == value) return;
    m_value = value;
    MarkDrawing();
}

void Slider::SetValue(float value) {
    const float before = m_value;
    SetValueWithoutNotify(value);
    if (m_value != before) onChanged.Raise(m_value);
}

void Slider::SetRangeWithoutNotify(float least, float most) {
    m_least = least;
    m_most = most;
    SetValueWithoutNotify(m_value);
    MarkDrawing();
}

void Slider::SetRange(float least, float most) {
    const float before = m_value;
    SetRangeWithoutNotify(least, most);
    if (m_value != before) onChanged.Raise(m_value);
}

void Slider::SetStep(float step) {
    m_step = step;
    SetValueWithoutNotify(m_value);
}

void Slider::Follow(const PointerEvent& event) {
    const Box box = GetRect().Local();
    const float way = box.width - kKnob;
    if (way <= 0 || !IsUsable()) return;
    SetValue(m_least + (m_most - m_least) * std::clamp((PointOf(event).x - box.x - kKnob / 2) / way, 0.0f, 1.0f));
}

// A finger may be about to scroll the list around the slider: only its click or drag counts.
void Slider::OnPointerDown(PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!event.isTouch && event.button == PointerButton::Left) Follow(event);
}

void Slider::OnClick(PointerEvent& event) {
    if (event.button != PointerButton::Left || event.isDragging || !IsUsable()) return;
    const Ref<Slider> self = this;
    Follow(event);
    if (self) onReleased.Raise(m_value);
}

bool Slider::WantsDrag(const PointerEvent& event) const {
    const glm::vec2 way = event.position - event.pressPosition;
    return IsUsable() && std::abs(way.x) >= std::abs(way.y);
}

void Slider::OnDrag(PointerEvent& event) {
    Follow(event);
}

void Slider::OnDragEnd(PointerEvent&) {
    if (IsUsable()) onReleased.Raise(m_value);
}

bool Slider::OnKey(const InputEvent& event) {
    if (event.kind != InputEvent::Kind::KeyDown || !IsUsable()) return false;
    const float step = m_step > 0 ? m_step : (m_most - m_least) / 20;
    float value = m_value;
    if (event.key == Key::Left)
        value -= step;
    else if (event.key == Key::Right)
        value += step;
    else if (event.key == Key::Home)
        value = m_least;
    else if (event.key == Key::End)
        value = m_most;
    else
        return false;
    const Ref<Slider> self = this;
    SetValue(value);
    if (self) onReleased.Raise(m_value);
    return true;
}

Box Slider::KnobBox(const Box& box) const {
    const float amount = m_most > m_least ? (m_value - m_least) / (m_most - m_least) : 0;
    return {box.x + (box.width - kKnob) * amount, box.y + (box.height - kKnob) / 2, kKnob, kKnob};
}

void Slider::DrawControl(DrawList& list, const Box& box, const BoxStyle& style) {
    const Theme& theme = Theme::Self();
    const Box knob = KnobBox(box);
    const Box track{box.x, box.y + (box.height - kTrack) / 2, box.width, kTrack};
    list.FillBox(track, theme.GetColour("fog"), kTrack / 2);
    list.FillBox({track.x, track.y, knob.Centre().x - track.x, kTrack},
                 theme.GetColour(State() == ControlState::Disabled ? "edge" : "accent"), kTrack / 2);
    DrawBox(list, knob, style);
}

}  // namespace engine
