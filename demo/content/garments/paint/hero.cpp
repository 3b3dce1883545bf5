#include "demo/content/garments/paint/textures.h"

namespace ostrel::content::garments {
namespace {

// One plain band: designs that run below it end at its edges. It is stretched to whatever place an ornament has, from
// seam to seam.
uint8_t InkAt(int row, int height) {
    const float fromMiddle = std::abs((row + 0.5f) / height * 2 - 1);
    return uint8_t(Clamp01((0.94f - fromMiddle) * height / 2 + 0.5f) * 255 + 0.5f);
}

}  // namespace

engine::Picture PaintHero(int height) {
    engine::Picture picture(height * 2, height, {255, 255, 255, 0});
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < height * 2; ++x) picture.At(x, y).a = InkAt(y, height);
    }
    return picture;
}

void AddHero(engine::Picture& layer, Vec2 centre, Vec2 size, Colour colour) {
    const int edge = layer.Width(), height = int(size.y * edge), bottom = int((centre.y - size.y / 2) * edge);
    const int left = std::max(0, int((centre.x - size.x / 2) * edge));
    const int right = std::min(edge, int((centre.x + size.x / 2) * edge));
    for (int y = 0; y < height; ++y) {
        engine::Pixel ink = ToPixel(colour);
        ink.a = InkAt(y, height);
        for (int x = left; x < right; ++x) layer.At(x, bottom + y) = ink;
    }
}

}  // namespace ostrel::content::garments
