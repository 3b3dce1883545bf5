#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <glm/vec2.hpp>
#include <string>
#include <vector>

namespace engine {

enum class PointerButton : uint8_t { Left, Right, Middle };

// clang-format off
enum class Key : uint8_t {
    None, Enter, Escape, Tab, Space, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, Backslash, Minus, Plus, Comma, Period,
    Multiply, Divide,
    kCount
};
// clang-format on

enum class TouchPhase : uint8_t { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    glm::vec2 position{0};
    glm::vec2 movement{0};
};

// What happened, in order. Positions are pixels of the window from its lower left. The first finger is also reported
// as the left button, so that controls need not tell touch and mouse apart.
struct InputEvent {
    enum class Kind : uint8_t { PointerMove, PointerDown, PointerUp, PointerLeave, Wheel, KeyDown, KeyUp, Text };
    Kind kind = Kind::PointerMove;
    glm::vec2 position{0};  // of the pointer; for the wheel, its turn
    PointerButton button = PointerButton::Left;
    Key key = Key::None;
    bool isRepeat = false;
    bool isTouch = false;
    std::string text;
};

// Input of one frame. The window, the driver or a test feeds it; the interface takes it at the frame's input step.
class Input {
public:
    void Add(InputEvent event) { m_pending.push_back(std::move(event)); }
    void AddTouch(const Touch& touch) { m_pendingTouches.push_back(touch); }
    // Whether another finger that comes down at that pixel may act as the mouse in place of the first. The interface
    // knows what lies there.
    std::function<bool(glm::vec2 pixel)> givesWay;

    // Takes what came since the last frame: edges hold for exactly one frame.
    void BeginFrame();
    const std::vector<InputEvent>& Events() const { return m_events; }

    glm::vec2 PointerPosition() const { return m_position; }
    bool IsDown(PointerButton button) const { return Has(m_buttons, button); }
    bool WasPressed(PointerButton button) const { return Has(m_pressedButtons, button); }
    bool WasReleased(PointerButton button) const { return Has(m_releasedButtons, button); }
    glm::vec2 WheelTurn() const { return m_wheel; }
    const std::vector<Touch>& Touches() const { return m_touches; }
    bool IsDown(Key key) const { return m_keys[static_cast<size_t>(key)]; }
    bool WasPressed(Key key) const;
    bool IsControlDown() const { return IsDown(Key::LeftControl) || IsDown(Key::RightControl); }
    bool IsShiftDown() const { return IsDown(Key::LeftShift) || IsDown(Key::RightShift); }
    bool IsAltDown() const { return IsDown(Key::LeftAlt) || IsDown(Key::RightAlt); }

private:
    static bool Has(unsigned set, PointerButton button) { return set >> static_cast<int>(button) & 1; }
    void TakeTouches();
    std::vector<InputEvent> m_pending, m_events;
    std::vector<Touch> m_pendingTouches, m_touches;
    glm::vec2 m_position{0}, m_wheel{0};
    unsigned m_buttons = 0, m_pressedButtons = 0, m_releasedButtons = 0;
    std::array<bool, static_cast<size_t>(Key::kCount)> m_keys{};
};

}  // namespace engine
