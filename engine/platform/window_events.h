#pragma once
#include <glm/vec2.hpp>

#include "engine/ui/fingers.h"

union SDL_Event;

namespace engine {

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
    Fingers m_fingers;
};

}  // namespace engine
