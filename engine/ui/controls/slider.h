#pragma once
#include "engine/ui/controls/control.h"

namespace engine {

class Slider : public Control, public TakesDrag, public TakesClick {
public:
    Slider();
    Event<float> onChanged;
    Event<float> onReleased;  // the end of a drag, a click or a key

    float Value() const { return m_value; }
    float Most() const { return m_most; }
    void SetValue(float value);
    void SetValueWithoutNotify(float value);
    // Takes the value into the new limits, and notifies when that changes it.
    void SetRange(float least, float most);
    void SetRangeWithoutNotify(float least, float most);
    void SetStep(float step);  // 0: any value

    void OnPointerDown(PointerEvent& event) override;
    void OnClick(PointerEvent& event) override;
    bool WantsDrag(const PointerEvent& event) const override;
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent& event) override;
    bool OnKey(const InputEvent& event) override;
    Wish WidthWish() const override { return {96, 240, 1}; }
    Wish HeightWish(float) const override { return {48, 48}; }

protected:
    const ControlStyle& Look() const override { return m_knob; }
    void DrawControl(DrawList& list, const Box& box, const BoxStyle& style) override;
    Box FocusBox(const Box& box) const override { return KnobBox(box); }

private:
    float Fitting(float value) const;
    void Follow(const PointerEvent& event);
    Box KnobBox(const Box& box) const;
    ControlStyle m_knob;
    float m_least = 0;
    float m_most = 1;
    float m_value = 0;
    float m_step = 0;
};

}  // namespace engine
