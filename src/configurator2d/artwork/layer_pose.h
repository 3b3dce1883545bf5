#pragma once
#include <glm/vec3.hpp>

#include "engine/core/geometry.h"

// How a logo or text lies in its area. An area is a window 10 units high with its origin in the middle; what reaches
// beyond it is cut off.
namespace ostrel {

struct LayerPose {
    glm::vec3 position{0, 0, 10};  // of the picture's centre; z is only carried
    glm::vec3 scale{10, 10, 10};   // its width and height

    bool HasSize() const { return scale.x != 0 && scale.y != 0; }
    friend bool operator==(const LayerPose&, const LayerPose&) = default;
};

// Width by height; 1 for a size without one of them.
float AspectOf(glm::vec2 size);
glm::vec2 WindowSize(float areaAspect);

// In the middle, as large as it fits.
LayerPose FittedLogo(float pictureAspect, float areaAspect);
// In the middle, a little lower than its area.
LayerPose FittedText(float pictureAspect);

// The centre stays inside the window.
LayerPose Moved(LayerPose pose, glm::vec2 by, float areaAspect);
LayerPose Zoomed(LayerPose pose, float factor);

// The picture's rectangle in parts of the window, from -0.5 to 0.5.
engine::Box BoxInWindow(const LayerPose& pose, float areaAspect);

}  // namespace ostrel
