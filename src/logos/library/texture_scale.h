#pragma once
#include "engine/gfx/texture.h"

namespace ostrel {

// Resizes a texture in place, on all cores. Sides are at least one pixel.
class TextureScale {
public:
    // One that is taller than wide gets that height, any other that width: only one side is limited.
    static void ScaleTextureKeepAspectRatio(engine::Texture& texture, int maximumWidth, int maximumHeight);
    static void Bilinear(engine::Texture& texture, int width, int height) {
        ThreadedScale(texture, width, height, true);
    }
    static void ThreadedScale(engine::Texture& texture, int width, int height, bool isBilinear);  // else nearest pixel
};

}  // namespace ostrel
