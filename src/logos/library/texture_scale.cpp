#include "logos/library/texture_scale.h"

#include "engine/core/bands.h"
#include "engine/core/text/numbers.h"

namespace ostrel {
namespace {

void ScaleRowBilinear(const engine::Picture& source, engine::Picture& target, int y) {
    const float ratioX = float(source.Width() - 1) / float(target.Width());
    const float v = float(y) * float(source.Height() - 1) / float(target.Height());
    const int below = int(v), above = std::min(below + 1, source.Height() - 1);
    for (int x = 0; x < target.Width(); ++x) {
        const float u = float(x) * ratioX;
        const int left = int(u), right = std::min(left + 1, source.Width() - 1);
        const auto along = [&](int row) {
            return Mix(ToColour(source.At(left, row)), ToColour(source.At(right, row)), u - float(left));
        };
        target.At(x, y) = ToPixel(Mix(along(below), along(above), v - float(below)));
    }
}

void ScaleRowNearest(const engine::Picture& source, engine::Picture& target, int y) {
    const int row = int(int64_t{y} * source.Height() / target.Height());
    for (int x = 0; x < target.Width(); ++x)
        target.At(x, y) = source.At(int(int64_t{x} * source.Width() / target.Width()), row);
}

}  // namespace

void TextureScale::ScaleTextureKeepAspectRatio(engine::Texture& texture, int maximumWidth, int maximumHeight) {
    if (texture.Height() == 0) return;
    const float aspect = float(texture.Width()) / float(texture.Height());
    if (texture.Width() < texture.Height())
        Bilinear(texture, int(engine::RoundHalfEven(aspect * float(maximumHeight))), maximumHeight);
    else
        Bilinear(texture, maximumWidth, int(engine::RoundHalfEven(float(maximumWidth) / aspect)));
}

void TextureScale::ThreadedScale(engine::Texture& texture, int width, int height, bool isBilinear) {
    const engine::Picture& source = texture.Pixels();
    if (source.IsEmpty()) return;
    engine::Picture target(std::max(width, 1), std::max(height, 1));
    engine::InBands(target.Height(), [&](int begin, int end) {
        for (int y = begin; y < end; ++y) (isBilinear ? ScaleRowBilinear : ScaleRowNearest)(source, target, y);
    });
    texture.SetPixels(std::move(target));
}

}  // namespace ostrel
