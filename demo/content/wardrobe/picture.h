// Square pictures, 8 bits each of red, green, blue and opacity, not premultiplied.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace ostrel::wardrobe {

struct Colour {
    uint8_t r = 0, g = 0, b = 0;
};
Colour Mix(Colour a, Colour b, float t);

struct Picture {
    int size = 0;
    std::vector<uint8_t> pixels;

    Picture() = default;
    explicit Picture(int size) : size(size), pixels(size_t(size) * size * 4) {}
    uint8_t* At(int x, int y) { return &pixels[(size_t(y) * size + x) * 4]; }
    const uint8_t* At(int x, int y) const { return &pixels[(size_t(y) * size + x) * 4]; }
};

void Blend(uint8_t* pixel, Colour colour, int opacity);  // colour over pixel, opacity 0 … 255
void Lay(Picture& ground, const Picture& top, int left, int above);
std::string ToPng(const Picture& picture);  // the same pixels give the same bytes

}  // namespace ostrel::wardrobe
