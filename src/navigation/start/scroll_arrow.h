#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/ui/pointer.h"

namespace ostrel {

// On an arrow beside the sports: they move while it is held. A short press moves them by two tiles.
class ScrollArrow : public engine::Component,
                    public engine::TakesPointerDown,
                    public engine::TakesPointerUp,
                    public engine::TakesClick {
public:
    int direction = 1;
    UI_FIELDS(direction)

    void OnPointerDown(engine::PointerEvent&) override;
    void OnPointerUp(engine::PointerEvent&) override;
    void OnClick(engine::PointerEvent&) override;

private:
    double m_pressed = 0;
};

}  // namespace ostrel
