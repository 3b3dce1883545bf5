#include "navigation/start/scroll_arrow.h"

#include "navigation/start/main_menu_behaviour.h"

namespace ostrel {

void ScrollArrow::OnPointerDown(engine::PointerEvent&) {
    m_pressed = GetWorld().GetClock().Time();
    GetObject().GetInParents<MainMenuBehaviour>()->ScrollViewMovement(direction);
}

void ScrollArrow::OnPointerUp(engine::PointerEvent&) {
    GetObject().GetInParents<MainMenuBehaviour>()->ScrollViewMovement(0);
}

void ScrollArrow::OnClick(engine::PointerEvent&) {
    constexpr double kShort = 0.3;
    if (GetWorld().GetClock().Time() - m_pressed < kShort)
        GetObject().GetInParents<MainMenuBehaviour>()->ScrollByTiles(2 * direction);
}

}  // namespace ostrel
