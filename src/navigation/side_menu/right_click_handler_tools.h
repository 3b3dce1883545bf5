#pragma once
#include "engine/core/component.h"
#include "engine/ui/pointer.h"

namespace ostrel {

// On an entry of the side menu: the right button chooses it and opens what else can be done with it.
class RightClickHandlerTools : public engine::Component, public engine::TakesPointerUp {
public:
    void OnPointerUp(engine::PointerEvent& event) override;
};

}  // namespace ostrel
