// Areas as 8-bit coverage, filled by FreeType's smooth rasteriser.
#pragma once
#include <cstdint>
#include <vector>

#include "demo/content/wardrobe/path.h"

namespace ostrel::wardrobe {

struct Mask {
    int left = 0, top = 0, width = 0, height = 0;  // the covered part of the picture, in pixels
    std::vector<uint8_t> coverage;

    const uint8_t* Row(int y) const { return &coverage[size_t(y - top) * width]; }
};

Mask Fill(const Path& path, int pictureSize);

}  // namespace ostrel::wardrobe
