#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/colour.h"

namespace engine {

struct Pixel {
    uint8_t r = 0;
    uint8_t g = 0;
    uint8_t b = 0;
    uint8_t a = 0;
    friend bool operator==(const Pixel&, const Pixel&) = default;
};

Pixel ToPixel(const Colour& colour);
Colour ToColour(Pixel pixel);

// Pixels in memory: 8 bits a channel, straight alpha, rows from the bottom, pixel (x, y) at y · width + x.
class Picture {
public:
    Picture() = default;
    Picture(int width, int height, Pixel fill = {});
    Picture(int width, int height, std::vector<Pixel> pixels);

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    bool IsEmpty() const { return m_pixels.empty(); }
    std::span<Pixel> Pixels() & { return m_pixels; }
    std::span<const Pixel> Pixels() const& { return m_pixels; }
    std::span<const Pixel> Pixels() const&& = delete;  // it would outlive the picture
    Pixel* Row(int y) { return m_pixels.data() + static_cast<size_t>(y) * m_width; }
    const Pixel* Row(int y) const { return m_pixels.data() + static_cast<size_t>(y) * m_width; }
    Pixel& At(int x, int y) { return Row(y)[x]; }
    Pixel At(int x, int y) const { return Row(y)[x]; }

    bool IsOpaque() const;
    friend bool operator==(const Picture&, const Picture&) = default;

private:
    int m_width = 0;
    int m_height = 0;
    std::vector<Pixel> m_pixels;
};

// Colours are weighted by their opacity, so that transparent pixels do not bleed into the edges.
// Bilinear for enlarging; shrinking averages every pixel that a new one covers.
Picture Resized(const Picture& source, int width, int height);
// The largest size with the picture's proportions that fits, cut to whole pixels, at least 1 × 1.
void FitInto(int& width, int& height, int greatestWidth, int greatestHeight);

// The part that lies inside the picture; may be smaller than asked for.
Picture Cropped(const Picture& source, int x, int y, int width, int height);
// Copies pixels unchanged; what lies outside the target is left out.
void CopyInto(Picture& target, int x, int y, const Picture& source);

}  // namespace engine
