#include "demo/content/garments/pattern/shirt.h"

namespace ostrel::content::garments {

Layer DrawHalfMoon(const ShirtMeasures& m, const Cut& cut, const Piece& back) {
    constexpr int rows = 8, half = 12;
    const Polyline neck = OutlineShirtBody(m, cut, false).neck;
    const Vec2 move = Vec2{m.sheet / 2, m.sheet - m.collar - 50} - back.onSheet;
    Layer moon{kLunetta, 2 * half + 1};
    for (int row = 0; row <= rows; ++row) {
        for (int i = -half; i <= half; ++i) {
            const Vec2 top = PointAt(neck, 1 - std::abs(i) * 0.93f / half);
            const float depth = 78 * std::sqrt(std::max(0.0f, 1 - float(i * i) / (half * half)));
            moon.on.push_back(back.onSheet + Vec2{i < 0 ? -top.x : top.x, top.y - 1.5f - depth * row / rows});
            moon.place.push_back(moon.on.back() + move);
        }
        moon.lift.push_back(row == 0 ? -0.4f : -1.8f);  // its upper edge goes below the collar's hem
    }
    return moon;
}

namespace {

// A point of the neckline and the way from there over the shoulder, for a collar that opens at the throat.
struct Rim {
    Vec2 point, away;
};

Rim RimAt(const BodyOutline& body, float fromShoulder, bool front) {
    const Vec2 before = PointAt(body.neck, fromShoulder - 0.04f), after = PointAt(body.neck, fromShoulder + 0.04f);
    const Vec2 along = glm::normalize(after - before), seam = glm::normalize(body.shoulder[0] - body.shoulder[1]);
    Vec2 away = mix(seam, Vec2{-along.y, along.x}, SmoothStep(0, 0.35f, fromShoulder));
    if (front) away = mix(away, Vec2{0.52f, -0.85f}, SmoothStep(0.6f, 1, fromShoulder));
    return {PointAt(body.neck, fromShoulder), glm::normalize(away)};
}

}  // namespace

Layer DrawFoldedCollar(const ShirtMeasures& m, const Cut& cut, const Piece& stand, const Piece& front,
                       const Piece& back, bool mirrored) {
    constexpr int columns = 40;
    const BodyOutline frontBody = OutlineShirtBody(m, cut, true), backBody = OutlineShirtBody(m, cut, false);
    const float behind = LineLength(backBody.neck), whole = behind + LineLength(frontBody.neck);
    // From the stand's edge over it and down on the body; the last row turns the edge in.
    struct Row {
        float onStand, onBody, lift;
    };
    constexpr Row rows[] = {{0.94f, 0, 1.3f}, {1.06f, 0, 3.4f}, {0.7f, 0, 6}, {0.3f, 0, 7},
                            {0, 0.12f, 7},    {0, 0.3f, 6},     {0, 0.5f, 5}, {0, 0.7f, 4.5f},
                            {0, 0.86f, 4},    {0, 1, 3.6f},     {0, 1, 1.2f}};
    Layer layer{kCollar, columns + 1};
    for (const Row& row : rows) {
        for (int i = 0; i <= columns; ++i) {
            const float x = whole * float(i) / columns;
            const bool isFront = x > behind;
            const float fromShoulder = isFront ? (x - behind) / (whole - behind) : 1 - x / behind;
            const Rim rim = RimAt(isFront ? frontBody : backBody, fromShoulder, isFront);
            const float width = isFront ? mix(27.0f, 56.0f, SmoothStep(0.1f, 1, fromShoulder)) : 27.0f;
            const Vec2 body = rim.point + rim.away * (1 + width * row.onBody);
            layer.on.push_back(row.onStand > 0 ? stand.OnSheet({x, (m.collar - 0.5f) * row.onStand}, mirrored)
                                               : (isFront ? front : back).OnSheet(body, mirrored));
            const float down = m.collar * (1 - row.onStand) + width * row.onBody;
            layer.place.push_back({m.sheet / 2 + (mirrored ? 4 + x : -4 - x), m.sheet - 160 - down});
        }
        layer.lift.push_back(row.lift);
    }
    return layer;
}

}  // namespace ostrel::content::garments
