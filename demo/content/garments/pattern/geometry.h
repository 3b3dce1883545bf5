// Vectors and curves in millimetres. World: x to the viewer's right, y up, z towards the viewer.
#pragma once
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace ostrel::content::garments {

constexpr float kPi = 3.14159265f;

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Polyline = std::vector<Vec2>;
using Triangle = std::array<int, 3>;

using glm::cross;
using glm::dot;
using glm::length;
using glm::mix;

inline float Cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}
inline float Clamp01(float t) {
    return std::clamp(t, 0.0f, 1.0f);
}
inline float SmoothStep(float from, float to, float x) {
    const float t = Clamp01((x - from) / (to - from));
    return t * t * (3 - 2 * t);
}

// Upwards when there is no direction.
inline Vec3 Normalised(Vec3 v) {
    const float l = length(v);
    return l > 1e-9f ? v * (1 / l) : Vec3{0, 1, 0};
}

// The C library's sine may differ in its last bit from one processor to the next, and a simulation makes folds out of
// such a bit. Rounding keeps a garment the same everywhere.
inline float Sine(double angle) {
    return float(std::round(std::sin(angle) * 1e7) / 1e7);
}
inline float Cosine(double angle) {
    return float(std::round(std::cos(angle) * 1e7) / 1e7);
}

Polyline Bezier(Vec2 a, Vec2 b, Vec2 c, Vec2 d);
Polyline Reversed(Polyline line);
float LineLength(const Polyline& line);
Vec2 PointAt(const Polyline& line, float share);  // at a share (0…1) of the line's length
Polyline Between(const Polyline& line, float from, float to);
bool IsInside(const Polyline& outline, Vec2 point);

}  // namespace ostrel::content::garments
