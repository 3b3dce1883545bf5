#include "demo/content/garments/paint/textures.h"

namespace ostrel::content::garments {

// Three blades that sharpen outwards.
engine::Picture PaintHero(int height) {
    engine::Picture picture(height * 2, height, {255, 255, 255, 0});
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < height * 2; ++x) {
            int hits = 0;
            for (int k = 0; k < 16; ++k) {
                const float u = (x + (k % 4 + 0.5f) / 4) / height - 1, v = (y + (k / 4 + 0.5f) / 4) / height;
                const float side = std::abs(u), rise = 0.06f + 0.42f * side * side;
                for (int blade = 0; blade < 3; ++blade) {
                    const float from = rise + blade * 0.15f, reach = 0.97f - blade * 0.2f;
                    hits += side < reach && v > from && v < from + 0.095f * (1 - side / reach);
                }
            }
            if (hits) picture.At(x, y).a = uint8_t(hits * 255 / 16);
        }
    }
    return picture;
}

}  // namespace ostrel::content::garments
