#include "demo/content/garments/paint/textures.h"

namespace ostrel::content::garments {
namespace {

float Fraction(float x) {
    return x - std::floor(x);
}
float Wave(float x) {
    return Sine(2 * kPi * x);
}

// Staggered holes between soft ridges: the airy mesh that most football shirts are made of.
float Mesh(float x, float y, float loops, float hole) {
    const float v = y * loops * 2, row = std::floor(v), u = x * loops + std::fmod(row, 2.0f) * 0.5f;
    const float du = Fraction(u) - 0.5f, dv = v - row - 0.5f;
    return 0.10f * Wave(x * loops * 4) - hole * std::exp(-(du * du * 14 + dv * dv * 7));
}

// Columns of stitches with furrows between them.
float Rib(float x, float y, float loops, float depth) {
    return depth * std::abs(Sine(kPi * x * loops)) + 0.16f * Wave(y * loops * 2);
}

// Small Vs, one above the other.
float Jersey(float x, float y, float loops) {
    const float lean = std::abs(Fraction(x * loops) - 0.5f);
    return 0.45f * Wave(y * loops * 1.5f + lean) * (0.4f + 0.6f * Sine(kPi * Fraction(x * loops * 2)));
}

float Twill(float x, float y, float loops) {
    return 0.4f * Wave((x + y) * loops) + 0.1f * Wave((x - y) * loops * 2);
}

// A fine weave under a grid of stronger threads.
float Ripstop(float x, float y, float loops) {
    const float u = Fraction(x * loops / 4) - 0.5f, v = Fraction(y * loops / 4) - 0.5f;
    return 0.12f * Wave(x * loops * 2) * Wave(y * loops * 2) + 0.7f * std::exp(-900 * std::min(u * u, v * v));
}

float Pique(float x, float y, float loops) {
    return 0.5f * std::abs(Sine(kPi * x * loops) * Sine(kPi * y * loops));
}

float Height(int type, float x, float y) {
    switch (type) {
        case 2:
            return Jersey(x, y, 8);
        case 3:
            return Pique(x, y, 8);
        case 4:
            return Mesh(x, y, 6, 1.3f);
        case 5:
            return Twill(x, y, 8);
        case 6:
            return Ripstop(x, y, 16);
        case 7:
            return Rib(x, y, 12, 0.5f);
        case 8:
            return Jersey(x, y, 12);
        case 9:
            return Pique(x, y, 12) + 0.2f * Wave((x + y) * 4);
        case 10:
            return 0.5f * Jersey(x, y, 8) + 0.5f * Mesh(x, y, 4, 0.8f);
        case 11:
            return Rib(x, y, 8, 1.1f);
        case 12:
            return Rib(x, y, 10, 0.7f);
        case 13:
            return Mesh(x, y, 10, 0.8f);
        case 14:
            return Mesh(x, y, 8, 0.6f) + 0.15f * Wave(y * 8);
        default:
            return Mesh(x, y, 8, 1);
    }
}

}  // namespace

float TextileTiling(int type) {
    return type == 11 || type == 12 ? 56.0f : 68.0f;
}

engine::Picture WeaveTextile(int type, int size) {
    engine::Picture picture(size, size);
    const float step = 1.0f / size, strength = size / 72.0f;
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const float u = (x + 0.5f) * step, v = (y + 0.5f) * step;
            auto at = [&](float a, float b) { return Height(type, Fraction(a), Fraction(b)); };
            const float dx = at(u + step, v) - at(u - step, v), dy = at(u, v + step) - at(u, v - step);
            const Vec3 n = Normalised({-dx * strength, -dy * strength, 1});
            picture.At(x, y) = NormalPixel(n);
        }
    }
    return picture;
}

}  // namespace ostrel::content::garments
