// Where two areas meet, cloth is sewn: a groove, a little pucker beside it, and rows of stitches.
#pragma once
#include "demo/content/wardrobe/field.h"
#include "demo/content/wardrobe/shapes.h"

namespace ostrel::wardrobe {

struct Seams {
    Field height;  // in pixels
    Field dark;    // 0 … 1, thread and gap
};

// `owner`: the region seen at each pixel, -1 outside.
Seams SewSeams(const Shape& shape, const std::vector<int>& owner, int size);

}  // namespace ostrel::wardrobe
