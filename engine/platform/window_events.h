#pragma once
#include <glm/vec2.hpp>

union SDL_Event;

namespace engine {

class Input;

// Turns the window system's events into plain input.
class WindowEvents {
public:
    // The window's size in its own units, and in pixels: they differ on dense screens.
    void SetSize(glm::vec2 units, glm::vec2 pixels);
    void Translate(const SDL_Event& event, Input& input);

private:
    glm::vec2 ToPixels(float x, float y) const;  // from the upper left to the lower left
    void TranslateFinger(const SDL_Event& event, Input& input);

    glm::vec2 m_units{1}, m_pixels{1};
    int64_t m_firstFinger = 0;  // the one that also acts as the mouse
    bool m_isTouched = false;
};

}  // namespace engine
