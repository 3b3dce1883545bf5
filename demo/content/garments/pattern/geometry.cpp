#include "demo/content/garments/pattern/geometry.h"

namespace ostrel::content::garments {

Polyline Bezier(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    constexpr int steps = 48;
    Polyline line;
    for (int i = 0; i <= steps; ++i) {
        const float t = float(i) / steps, s = 1 - t;
        line.push_back(a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t));
    }
    return line;
}

Polyline Reversed(Polyline line) {
    std::reverse(line.begin(), line.end());
    return line;
}

float LineLength(const Polyline& line) {
    float sum = 0;
    for (size_t i = 1; i < line.size(); ++i) sum += length(line[i] - line[i - 1]);
    return sum;
}

Vec2 PointAt(const Polyline& line, float share) {
    float left = Clamp01(share) * LineLength(line);
    for (size_t i = 1; i < line.size(); ++i) {
        const float step = length(line[i] - line[i - 1]);
        if (left <= step && step > 0) return mix(line[i - 1], line[i], left / step);
        left -= step;
    }
    return line.back();
}

Polyline Between(const Polyline& line, float from, float to) {
    constexpr int steps = 32;
    Polyline part;
    for (int i = 0; i <= steps; ++i) part.push_back(PointAt(line, mix(from, to, float(i) / steps)));
    return part;
}

bool IsInside(const Polyline& outline, Vec2 point) {
    bool inside = false;
    for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
        const Vec2 a = outline[i], b = outline[j];
        if ((a.y > point.y) == (b.y > point.y)) continue;
        if (point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
    }
    return inside;
}

}  // namespace ostrel::content::garments
