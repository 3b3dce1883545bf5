#include "configurator2d/artwork/erasers.h"

#include <glm/common.hpp>

namespace ostrel {
namespace {

using engine::Picture;
using engine::Pixel;

class SameColor {
public:
    SameColor(Pixel color, float tolerance) {
        for (int value = 0; value < 256; ++value) {
            const auto isNear = [&](int channel) { return float(std::abs(value - channel)) / 255 < tolerance; };
            m_red[value] = isNear(color.r);
            m_green[value] = isNear(color.g);
            m_blue[value] = isNear(color.b);
        }
    }
    bool operator()(Pixel pixel) const { return m_red[pixel.r] && m_green[pixel.g] && m_blue[pixel.b]; }

private:
    bool m_red[256], m_green[256], m_blue[256];
};

}  // namespace

void EraseColor(Picture& picture, Pixel color, float tolerance) {
    const SameColor isSame(color, tolerance);
    for (Pixel& pixel : picture.Pixels())
        if (isSame(pixel)) pixel = {};
}

void FloodFillErase(Picture& picture, Pixel color, float tolerance, glm::ivec2 seed) {
    const int width = picture.Width(), height = picture.Height();
    if (color == Pixel{} || seed.x < 0 || seed.y < 0 || seed.x >= width || seed.y >= height) return;

    // An erased pixel is black and may well be the same colour: what is still to do is kept apart from the picture.
    std::vector<uint8_t> open(picture.Pixels().size());
    std::ranges::transform(picture.Pixels(), open.begin(), SameColor(color, tolerance));
    const auto openRow = [&](int y) { return open.data() + size_t(y) * width; };

    std::vector<glm::ivec2> stack{seed};
    while (!stack.empty()) {
        const glm::ivec2 from = stack.back();
        stack.pop_back();
        uint8_t* row = openRow(from.y);
        if (!row[from.x]) continue;
        int left = from.x, end = from.x + 1;
        while (left > 0 && row[left - 1]) --left;
        while (end < width && row[end]) ++end;
        std::fill(row + left, row + end, 0);
        std::fill(picture.Row(from.y) + left, picture.Row(from.y) + end, Pixel{});
        for (const int y : {from.y - 1, from.y + 1}) {
            if (y < 0 || y >= height) continue;
            const uint8_t* beside = openRow(y);
            for (int x = left; x < end; ++x)
                if (beside[x] && (x == left || !beside[x - 1])) stack.push_back({x, y});
        }
    }
}

void Eraser::BeginTouch(glm::vec2 point) {
    m_untouched = m_result;
    m_tolerance = 0;
    m_seed = {-1, -1};
    if (!IsInside(point) || m_result.IsEmpty()) return;
    const glm::ivec2 size(m_result.Width(), m_result.Height());
    m_seed = glm::min(glm::ivec2(point * glm::vec2(size)), size - 1);
    m_color = m_result.At(m_seed.x, m_seed.y);
}

bool Eraser::SetTolerance(float tolerance) {
    if (!m_color || tolerance == m_tolerance) return false;
    m_tolerance = tolerance;
    m_result = m_untouched;
    if (m_kind == Kind::Color)
        EraseColor(m_result, *m_color, tolerance);
    else
        FloodFillErase(m_result, *m_color, tolerance, m_seed);
    return true;
}

void Eraser::Reset(Picture picture) {
    m_untouched = picture;
    m_result = std::move(picture);
}

}  // namespace ostrel
