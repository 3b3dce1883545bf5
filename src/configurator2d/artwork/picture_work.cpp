#include "configurator2d/artwork/picture_work.h"

namespace ostrel {

void MergeTextures(engine::Picture& background, const engine::Picture& top, glm::ivec2 at) {
    const int right = std::min(top.Width(), background.Width() - at.x);
    const int end = std::min(top.Height(), background.Height() - at.y);
    for (int y = std::max(0, -at.y); y < end; ++y) {
        for (int x = std::max(0, -at.x); x < right; ++x) {
            const engine::Pixel over = top.At(x, y);
            if (over.a == 0) continue;
            engine::Pixel& under = background.At(at.x + x, at.y + y);
            const auto mix = [&](int from, int to) {
                return uint8_t((from * (255 - over.a) + to * over.a + 127) / 255);
            };
            under = {mix(under.r, over.r), mix(under.g, over.g), mix(under.b, over.b), std::max(under.a, over.a)};
        }
    }
}

void AdjustTextureSize(engine::Picture& picture, int side) {
    if (picture.Width() != side || picture.Height() != side) picture = engine::Resized(picture, side, side);
}

engine::Picture LimitedToWidth(const engine::Picture& picture, int width) {
    const int greatestHeight = 4 * width;  // what is higher still would only fill the memory
    int shownWidth = picture.Width(), shownHeight = picture.Height();
    if (shownWidth <= width && shownHeight <= greatestHeight) return picture;
    engine::FitInto(shownWidth, shownHeight, width, greatestHeight);
    return engine::Resized(picture, shownWidth, shownHeight);
}

}  // namespace ostrel
