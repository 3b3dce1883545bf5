#pragma once
#include "demo/content/garments/pattern/geometry.h"

namespace ostrel::content::garments {

// Calls `visit(x, y, weights)` for every pixel whose middle lies in the triangle; x and y are counted in pixels.
template <class Visit>
void VisitPixels(Vec3 a, Vec3 b, Vec3 c, int width, int height, Visit visit) {
    const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (std::abs(area) < 1e-6f) return;
    const int left = std::max(0, int(std::min({a.x, b.x, c.x}))), top = std::max(0, int(std::min({a.y, b.y, c.y})));
    const int right = std::min(width - 1, int(std::max({a.x, b.x, c.x})) + 1);
    const int bottom = std::min(height - 1, int(std::max({a.y, b.y, c.y})) + 1);
    for (int y = top; y <= bottom; ++y) {
        for (int x = left; x <= right; ++x) {
            const float px = x + 0.5f, py = y + 0.5f;
            const float u = ((b.x - px) * (c.y - py) - (b.y - py) * (c.x - px)) / area;
            const float v = ((c.x - px) * (a.y - py) - (c.y - py) * (a.x - px)) / area;
            if (u >= 0 && v >= 0 && u + v <= 1) visit(x, y, Vec3{u, v, 1 - u - v});
        }
    }
}

}  // namespace ostrel::content::garments
