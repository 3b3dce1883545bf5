#pragma once
#include "engine/core/event.h"
#include "engine/ui/pointer.h"
#include "engine/ui/theme.h"
#include "engine/ui/visual.h"

namespace engine {

// Base of everything that can be used: its state follows pointer, focus, its own switch and the groups above.
class Control : public Graphic,
                public TakesPointerEnter,
                public TakesPointerExit,
                public TakesPointerDown,
                public TakesPointerUp,
                public TakesFocus {
public:
    bool IsInteractable() const { return m_isInteractable; }
    virtual void SetInteractable(bool interactable);
    // Interactable, and no group above says otherwise.
    bool IsUsable() const;
    ControlState State() const;
    bool IsPointerOver() const { return m_isPointerOver; }
    bool HasFocus() const;

    // Shows this state whatever happens, for pictures of all states.
    void ShowState(ControlState state);

    void OnPointerEnter(PointerEvent&) override;
    void OnPointerExit(PointerEvent&) override;
    void OnPointerDown(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override;
    bool CanTakeFocus() const override { return IsUsable(); }
    void OnSelect() override { MarkDrawing(); }
    void OnDeselect() override { MarkDrawing(); }
    void OnDisable() override;
    void DrawAfter(DrawList& list, const Box& box) override;  // the mark of the focus

protected:
    // The box of the present state; a new one fades in.
    const BoxStyle& CurrentBox(const ControlStyle& style);
    void DrawFocus(DrawList& list, const Box& box, float corner) const;
    virtual float FocusCorner() const { return m_shownBox.corner; }
    virtual Box FocusBox(const Box& box) const { return box; }

    // A wave from where the press was, in the units of the control.
    void StartRipple(glm::vec2 from);
    void DrawRipple(DrawList& list, const Box& box, const BoxStyle& style) const;

private:
    bool m_isInteractable = true;
    bool m_isPointerOver = false;
    bool m_isPressed = false;
    ControlState m_forcedState = ControlState::kCount;
    BoxStyle m_shownBox, m_fromBox, m_targetBox;
    bool m_hasShownBox = false;
    glm::vec2 m_rippleFrom{0};
    float m_ripple = 0;  // 0 and 1: none
};

}  // namespace engine
