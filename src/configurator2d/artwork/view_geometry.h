#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/mat3x3.hpp>
#include <glm/vec3.hpp>

#include "engine/core/geometry.h"

// Where areas lie on the square view of a product. The view is what a camera of 60° sees, looking along +z with x to
// the right and y up; the catalogue gives the centres of areas in its space, where the view's edges are at ±1.73.
// Points of the view run from 0 to 1, whatever its size on the screen or in a picture.
namespace ostrel {

inline constexpr float kTextDepth = 2.95f;
inline constexpr float perspectiveAreasScaleFactor = 1.61f;  // from the size of an area to that of its quad

// Later areas lie a little nearer.
inline float AreaDepth(size_t position) {
    return 3 - 0.01f * float(position);
}

glm::vec2 ViewportPoint(glm::vec3 point);
// The upright rectangle that marks an area.
engine::Box MarkerBox(glm::vec2 viewportPoint, glm::vec2 areaSize);

// The flat piece of space on which the layer of an area shows.
struct AreaQuad {
    glm::vec3 centre{0, 0, 3};
    glm::vec2 areaSize{1, 1};
    glm::quat rotation{1, 0, 0, 0};

    // From (s, t, 1), with s and t from -0.5 to 0.5 across the quad, to the point of the view times its depth.
    glm::mat3 ToView() const;
};

// Whole degrees from 0 to 360, or negative where they would be above `most`.
glm::vec3 SliderAngles(glm::quat rotation, glm::vec3 most);

}  // namespace ostrel
