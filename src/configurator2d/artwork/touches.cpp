#include "configurator2d/artwork/touches.h"

#include <glm/geometric.hpp>

namespace ostrel {

using engine::TouchPhase;

std::vector<engine::Touch> TouchCreator::GetTouches(const engine::Input& input) {
    constexpr auto kButton = engine::PointerButton::Left;
    std::vector<engine::Touch> touches = input.Touches();
    const glm::vec2 mouse = input.PointerPosition();
    if (touches.empty()) {  // the first finger is reported as the mouse, too
        if (input.WasPressed(kButton))
            touches.push_back({1, TouchPhase::Began, mouse});
        else if (input.WasReleased(kButton))
            touches.push_back({1, TouchPhase::Ended, mouse});
        else if (input.IsDown(kButton))
            touches.push_back({1, TouchPhase::Moved, mouse});
    }

    const bool isDown = input.IsDown(engine::Key::LeftControl);
    const bool wasDown = std::exchange(m_wasControlDown, isDown);
    if (!isDown && !wasDown) return touches;
    const TouchPhase phase = !wasDown ? TouchPhase::Began : isDown ? TouchPhase::Moved : TouchPhase::Ended;
    if (phase == TouchPhase::Began) m_separation = fakeFingerSeparationScaleStart;
    if (phase == TouchPhase::Moved) m_separation = std::max(0.2f, m_separation + input.WheelTurn().y * editorScrollMul);
    touches.push_back({1, phase, mouse - glm::vec2(0, m_separation)});
    touches.push_back({2, phase, mouse + glm::vec2(0, m_separation)});
    return touches;
}

Gesture GestureReader::Read(std::span<const engine::Touch> touches, glm::vec2 pointer, float screenHeight) {
    const bool isHeld = (touches.size() == 1 || touches.size() == 2) && touches[0].phase != TouchPhase::Ended &&
                        touches[0].phase != TouchPhase::Cancelled;
    const size_t fingers = isHeld ? touches.size() : 0;
    const float distance = fingers == 2 ? glm::distance(touches[0].position, touches[1].position) : 0;

    Gesture gesture{.position = pointer, .touching = isHeld, .released = !isHeld && m_oldFingers > 0};
    gesture.firstTouch = isHeld && touches[0].phase == TouchPhase::Began;
    if (fingers == m_oldFingers && !gesture.firstTouch) {
        if (fingers == 1) gesture.movement = pointer - m_oldPosition;
        if (fingers == 2 && touches[1].phase != TouchPhase::Began)
            gesture.zoom = (distance - m_oldTouchDistance) / screenHeight;
    }
    m_oldPosition = pointer;
    m_oldTouchDistance = distance;
    m_oldFingers = fingers;
    return gesture;
}

}  // namespace ostrel
