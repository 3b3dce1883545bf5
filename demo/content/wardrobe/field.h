// A square grid of numbers, and the few operations that make cloth of it.
#pragma once
#include <vector>

#include "demo/content/wardrobe/mask.h"

namespace ostrel::wardrobe {

struct Field {
    int size = 0;
    std::vector<float> values;

    Field() = default;
    explicit Field(int size, float value = 0) : size(size), values(size_t(size) * size, value) {}
    float* Row(int y) { return &values[size_t(y) * size]; }
    const float* Row(int y) const { return &values[size_t(y) * size]; }
    float At(int x, int y) const;           // the border continues outside
    float Between(float x, float y) const;  // bilinear; pixel centres lie at whole numbers
};

Field ToField(const Mask& mask, int size);  // 0 … 1
Field Blurred(const Field& field, float sigma);
Field Noise(int size, float sigmaX, float sigmaY, unsigned seed);  // smooth, mean 0, deviation about 1

// Height of a membrane blown up over an area, 0 … 1, with a broad flat middle.
Field Inflated(const Path& area, int size);

}  // namespace ostrel::wardrobe
