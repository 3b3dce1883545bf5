#include "engine/gfx/picture.h"

#include "engine/core/bands.h"

namespace engine {
namespace {

uint8_t ToByte(float value) {
    return static_cast<uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
}

struct Sum {
    float r = 0, g = 0, b = 0, a = 0;
    void Add(Pixel pixel, float weight) {
        const float opacity = weight * pixel.a;
        r += pixel.r * opacity;
        g += pixel.g * opacity;
        b += pixel.b * opacity;
        a += opacity;
    }
    void Add(const Sum& other, float weight) {
        r += other.r * weight;
        g += other.g * weight;
        b += other.b * weight;
        a += other.a * weight;
    }
    Pixel Result() const {
        if (a < 0.5f) return {};
        const auto channel = [this](float value) { return static_cast<uint8_t>(std::min(255.0f, value / a + 0.5f)); };
        return {channel(r), channel(g), channel(b), static_cast<uint8_t>(std::min(255.0f, a + 0.5f))};
    }
};

// Which source pixels make up a new one along one axis, and how much of each.
struct Part {
    int first = 0;
    int count = 0;
    int weights = 0;  // place of the first weight
};

struct Axis {
    std::vector<Part> parts;
    std::vector<float> weights;
};

Axis PlanAxis(int from, int to) {
    Axis axis;
    axis.parts.resize(to);
    const double step = static_cast<double>(from) / to;
    for (int i = 0; i < to; ++i) {
        Part& part = axis.parts[i];
        part.weights = static_cast<int>(axis.weights.size());
        if (step > 1) {
            const double begin = i * step, end = std::min<double>(from, begin + step);
            part.first = static_cast<int>(begin);
            for (int at = part.first; at < end; ++at) {
                const double share = std::min<double>(at + 1, end) - std::max<double>(at, begin);
                axis.weights.push_back(static_cast<float>(share / (end - begin)));
                ++part.count;
            }
        } else {
            const double middle = std::clamp((i + 0.5) * step - 0.5, 0.0, from - 1.0);
            part.first = std::min(static_cast<int>(middle), std::max(0, from - 2));
            part.count = std::min(2, from);
            const float second = static_cast<float>(middle - part.first);
            axis.weights.push_back(part.count == 1 ? 1 : 1 - second);
            if (part.count == 2) axis.weights.push_back(second);
        }
    }
    return axis;
}

// Rows `begin` to `end` of the new picture.
void FillRows(Picture& result, int begin, int end, const Picture& source, const Axis& across, const Axis& up) {
    const int width = result.Width();
    // Rows are narrowed once each and kept while the next new rows still need them.
    std::vector<std::vector<Sum>> rows(2);
    std::vector<int> held(2, -1);
    std::vector<Sum> total(width);
    const auto narrowed = [&](int y) -> const std::vector<Sum>& {
        const int slot = y & 1;
        if (held[slot] == y) return rows[slot];
        held[slot] = y;
        rows[slot].assign(width, {});
        const Pixel* row = source.Row(y);
        for (int x = 0; x < width; ++x) {
            const Part& part = across.parts[x];
            for (int i = 0; i < part.count; ++i)
                rows[slot][x].Add(row[part.first + i], across.weights[part.weights + i]);
        }
        return rows[slot];
    };
    for (int y = begin; y < end; ++y) {
        std::fill(total.begin(), total.end(), Sum{});
        const Part& part = up.parts[y];
        for (int i = 0; i < part.count; ++i) {
            const float weight = up.weights[part.weights + i];
            if (weight == 0) continue;
            const std::vector<Sum>& row = narrowed(part.first + i);
            for (int x = 0; x < width; ++x) total[x].Add(row[x], weight);
        }
        Pixel* target = result.Row(y);
        for (int x = 0; x < width; ++x) target[x] = total[x].Result();
    }
}

}  // namespace

Pixel ToPixel(const Colour& colour) {
    return {ToByte(colour.r), ToByte(colour.g), ToByte(colour.b), ToByte(colour.a)};
}

Colour ToColour(Pixel pixel) {
    return {pixel.r / 255.0f, pixel.g / 255.0f, pixel.b / 255.0f, pixel.a / 255.0f};
}

Picture::Picture(int width, int height, Pixel fill)
    : m_width(std::max(0, width)), m_height(std::max(0, height)), m_pixels(size_t(m_width) * m_height, fill) {}

Picture::Picture(int width, int height, std::vector<Pixel> pixels)
    : m_width(std::max(0, width)), m_height(std::max(0, height)), m_pixels(std::move(pixels)) {
    m_pixels.resize(size_t(m_width) * m_height);
}

bool Picture::IsOpaque() const {
    return std::all_of(m_pixels.begin(), m_pixels.end(), [](Pixel pixel) { return pixel.a == 255; });
}

Picture Resized(const Picture& source, int width, int height) {
    if (source.Width() == width && source.Height() == height) return source;
    Picture result(width, height);
    if (source.IsEmpty() || result.IsEmpty()) return result;
    const Axis across = PlanAxis(source.Width(), width), up = PlanAxis(source.Height(), height);
    const auto fill = [&](int begin, int end) { FillRows(result, begin, end, source, across, up); };
    constexpr size_t kWorthThreads = 4'000'000;  // pixels
    source.Pixels().size() < kWorthThreads ? fill(0, height) : InBands(height, fill);
    return result;
}

void FitInto(int& width, int& height, int greatestWidth, int greatestHeight) {
    if (width <= 0 || height <= 0) return;
    const double scale =
        std::min(static_cast<double>(greatestWidth) / width, static_cast<double>(greatestHeight) / height);
    width = std::clamp(static_cast<int>(width * scale + 1e-9), 1, std::max(1, greatestWidth));
    height = std::clamp(static_cast<int>(height * scale + 1e-9), 1, std::max(1, greatestHeight));
}

Picture Cropped(const Picture& source, int x, int y, int width, int height) {
    const int64_t right = std::min<int64_t>(int64_t(x) + width, source.Width());
    const int64_t top = std::min<int64_t>(int64_t(y) + height, source.Height());
    x = std::max(0, x);
    y = std::max(0, y);
    if (right <= x || top <= y) return {};
    Picture result(static_cast<int>(right - x), static_cast<int>(top - y));
    for (int row = 0; row < result.Height(); ++row)
        std::copy_n(source.Row(y + row) + x, result.Width(), result.Row(row));
    return result;
}

void CopyInto(Picture& target, int x, int y, const Picture& source) {
    const int64_t left = std::max(0, x), right = std::min<int64_t>(int64_t(x) + source.Width(), target.Width());
    const int64_t bottom = std::max(0, y), top = std::min<int64_t>(int64_t(y) + source.Height(), target.Height());
    if (right <= left) return;
    for (int64_t row = bottom; row < top; ++row)
        std::copy_n(source.Row(static_cast<int>(row - y)) + (left - x), right - left,
                    target.Row(static_cast<int>(row)) + left);
}

}  // namespace engine
