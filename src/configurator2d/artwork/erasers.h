#pragma once
#include <glm/vec2.hpp>
#include <optional>

#include "engine/gfx/picture.h"

// Making the background of a logo transparent. Two colours are the same when red, green and blue each differ by less
// than the tolerance, 0 to 1; opacity does not count.
namespace ostrel {

void EraseColor(engine::Picture& picture, engine::Pixel color, float tolerance);
// Only what is connected with the seed through left, right, up and down.
void FloodFillErase(engine::Picture& picture, engine::Pixel color, float tolerance, glm::ivec2 seed);

// One picture under an eraser. A touch picks a colour, and erases more the wider its tolerance is made; several touches
// add up. Points are parts of the picture, from its lower left.
class Eraser {
public:
    enum class Kind { Color, Magic };
    Eraser(Kind kind, engine::Picture picture) : m_kind(kind), m_result(std::move(picture)) {}

    // Beside the picture it picks nothing, and the last colour holds.
    void BeginTouch(glm::vec2 point);
    // Starts again from the picture as the touch found it. False when nothing is to be done.
    bool SetTolerance(float tolerance);
    void Reset(engine::Picture picture);

    const engine::Picture& Result() const { return m_result; }
    static bool IsInside(glm::vec2 point) { return point.x >= 0 && point.x <= 1 && point.y >= 0 && point.y <= 1; }

private:
    Kind m_kind;
    engine::Picture m_result, m_untouched;
    std::optional<engine::Pixel> m_color;
    glm::ivec2 m_seed{-1, -1};
    float m_tolerance = 0;
};

}  // namespace ostrel
