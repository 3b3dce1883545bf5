#include "engine/ui/fingers.h"

namespace engine {

void Fingers::Add(const Touch& touch, Input& input) {
    input.AddTouch(touch);
    if (touch.phase == TouchPhase::Began && !m_first) m_first = touch.finger;
    if (touch.finger != m_first) return;
    const auto add = [&](InputEvent::Kind kind) {
        input.Add({.kind = kind, .position = touch.position, .isTouch = true});
    };
    // Controls want to be entered before they are pressed, and left after.
    add(InputEvent::Kind::PointerMove);
    if (touch.phase == TouchPhase::Began) add(InputEvent::Kind::PointerDown);
    if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled) return;
    add(InputEvent::Kind::PointerUp);
    add(InputEvent::Kind::PointerLeave);
    m_first.reset();
}

}  // namespace engine
