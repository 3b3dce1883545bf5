#pragma once
#include "engine/gfx/picture.h"

namespace engine {

// From the bound framebuffer, or from a texture. `isPicture`: divides by the opacity that drawing multiplied in.
Picture ReadFramebuffer(int x, int y, int width, int height, bool isPicture);
Picture ReadTexture(unsigned handle, int width, int height, bool isPicture);

}  // namespace engine
