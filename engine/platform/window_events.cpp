#include "engine/platform/window_events.h"

#include <SDL.h>

#include "engine/ui/input.h"

namespace engine {
namespace {

using Kind = InputEvent::Kind;

// By the sign on the key, not by its place: Control+Z is where the user's keyboard has its Z.
Key ToKey(SDL_Keycode code) {
    auto after = [&](Key first, SDL_Keycode start) {
        return static_cast<Key>(static_cast<int>(first) + static_cast<int>(code - start));
    };
    if (code >= SDLK_a && code <= SDLK_z) return after(Key::A, SDLK_a);
    if (code >= SDLK_0 && code <= SDLK_9) return after(Key::Digit0, SDLK_0);
    if (code >= SDLK_KP_1 && code <= SDLK_KP_9) return after(Key::Digit1, SDLK_KP_1);
    if (code >= SDLK_F1 && code <= SDLK_F12) return after(Key::F1, SDLK_F1);
    switch (code) {
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return Key::Escape;
        case SDLK_TAB:
            return Key::Tab;
        case SDLK_SPACE:
            return Key::Space;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_PAGEUP:
            return Key::PageUp;
        case SDLK_PAGEDOWN:
            return Key::PageDown;
        case SDLK_KP_0:
            return Key::Digit0;
        case SDLK_LSHIFT:
            return Key::LeftShift;
        case SDLK_RSHIFT:
            return Key::RightShift;
        case SDLK_LCTRL:
            return Key::LeftControl;
        case SDLK_RCTRL:
            return Key::RightControl;
        case SDLK_LALT:
            return Key::LeftAlt;
        case SDLK_RALT:
            return Key::RightAlt;
        case SDLK_BACKSLASH:
            return Key::Backslash;
        case SDLK_MINUS:
        case SDLK_KP_MINUS:
            return Key::Minus;
        case SDLK_PLUS:
        case SDLK_KP_PLUS:
            return Key::Plus;
        case SDLK_KP_MULTIPLY:
            return Key::Multiply;
        case SDLK_KP_DIVIDE:
            return Key::Divide;
        case SDLK_COMMA:
            return Key::Comma;
        case SDLK_PERIOD:
        case SDLK_KP_PERIOD:
            return Key::Period;
    }
    return Key::None;
}

std::optional<PointerButton> ToButton(uint8_t button) {
    switch (button) {
        case SDL_BUTTON_LEFT:
            return PointerButton::Left;
        case SDL_BUTTON_RIGHT:
            return PointerButton::Right;
        case SDL_BUTTON_MIDDLE:
            return PointerButton::Middle;
    }
    return std::nullopt;
}

}  // namespace

void WindowEvents::SetSize(glm::vec2 units, glm::vec2 pixels) {
    m_units = units;
    m_pixels = pixels;
}

glm::vec2 WindowEvents::ToPixels(float x, float y) const {
    return {x * m_pixels.x / m_units.x, (m_units.y - 1 - y) * m_pixels.y / m_units.y};
}

void WindowEvents::Translate(const SDL_Event& event, Input& input) {
    InputEvent result;
    switch (event.type) {
        case SDL_MOUSEMOTION:
            result.kind = Kind::PointerMove;
            result.position = ToPixels(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y));
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            auto button = ToButton(event.button.button);
            if (!button) return;
            result.kind = event.type == SDL_MOUSEBUTTONDOWN ? Kind::PointerDown : Kind::PointerUp;
            result.button = *button;
            result.position = ToPixels(static_cast<float>(event.button.x), static_cast<float>(event.button.y));
            break;
        }
        case SDL_MOUSEWHEEL:
            result.kind = Kind::Wheel;
            result.position = {event.wheel.preciseX, event.wheel.preciseY};
            if (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED) result.position = -result.position;
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            result.kind = event.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp;
            result.key = ToKey(event.key.keysym.sym);
            result.isRepeat = event.key.repeat != 0;
            if (result.key == Key::None) return;
            break;
        case SDL_TEXTINPUT:
            result.kind = Kind::Text;
            result.text = event.text.text;
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event != SDL_WINDOWEVENT_LEAVE) return;
            result.kind = Kind::PointerLeave;
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            TranslateFinger(event, input);
            return;
        default:
            return;
    }
    input.Add(std::move(result));
}

void WindowEvents::TranslateFinger(const SDL_Event& event, Input& input) {
    const SDL_TouchFingerEvent& finger = event.tfinger;  // places are parts of the window, 0 to 1
    Touch touch;
    touch.finger = static_cast<int>(finger.fingerId);
    touch.phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                  : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                               : TouchPhase::Moved;
    touch.position = glm::vec2(finger.x, 1 - finger.y) * m_pixels;
    touch.movement = glm::vec2(finger.dx, -finger.dy) * m_pixels;
    m_fingers.Add(touch, input);
}

}  // namespace engine
