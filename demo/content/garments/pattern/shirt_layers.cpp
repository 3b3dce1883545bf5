/*
 * Lays additional cloth over finished pieces as grids of points. A point in a layer has a spot on
 * the sheet where it rests and another where its own picture lies, while lift is given per row.
 * The pieces must be drawn first, because their sheet positions are the origin here, and with the
 * same measures and cut, because the necklines are computed anew.
 */
#include "demo/content/garments/pattern/shirt.h"

namespace ostrel::content::garments {

Layer DrawHalfMoon(const ShirtMeasures& m, const Cut& cut, const Piece& back) {
    constexpr int rows = 8, half = 12;
    const Polyline neck = OutlineShirtBody(m, cut, false).neck;
    // One shift for the whole shape, so that it keeps its size and form in its own place on the
    // sheet.
    const Vec2 move = Vec2{m.sheet / 2, m.sheet - m.collar - 50} - back.onSheet;
    // The points must follow row by row, 25 to a row, to match this width.
    Layer moon{kLunetta, 2 * half + 1};
    for (int row = 0; row <= rows; ++row) {
        for (int i = -half; i <= half; ++i) {
            // The middle column hangs from the middle of the neck; the outermost stop at 7 per
            // cent, just short of the shoulder.
            const Vec2 top = PointAt(neck, 1 - std::abs(i) * 0.93f / half);
            // An ellipse: 78 deep in the middle, 67.5 at i = 6 and 0 at the tips, where the rows
            // fall together.
            const float depth = 78 * std::sqrt(std::max(0.0f, 1 - float(i * i) / (half * half)));
            moon.on.push_back(back.onSheet + Vec2{i < 0 ? -top.x : top.x, top.y - 1.5f - depth * row / rows});
            moon.place.push_back(moon.on.back() + move);
        }
        moon.lift.push_back(row == 0 ? -0.4f : -1.8f);  // its upper edge goes below the collar's hem
    }
    return moon;
}

FoldedCollar DrawFoldedCollar(const ShirtMeasures& m, const Cut& cut, const Piece& band, const Piece& front,
                              const Piece& back) {
    constexpr int kBehind = 9, kBefore = 17;  // ribs of one half
    constexpr float kOverSeam = 13, kHeight = 22, kGap = 1;
    const BodyOutline frontBody = OutlineShirtBody(m, cut, true), backBody = OutlineShirtBody(m, cut, false);
    // The band's length is counted from the nape as in DrawCollar; the gap leaves the two front
    // ends slightly apart.
    const float behind = LineLength(backBody.neck), before = LineLength(frontBody.neck) - kGap;
    // Front and back share this shoulder line, so one point ends the back edge and begins the
    // front edge.
    const Vec2 shoulder = PointAt(Reversed(frontBody.shoulder), kOverSeam / LineLength(frontBody.shoulder));
    const Vec2 nape{0, -m.backDrop - kOverSeam}, point{60, -m.frontDrop - 44};
    const Polyline backEdge = Bezier(nape, nape + Vec2{45, 0}, shoulder + Vec2{-14, -15}, shoulder);
    const Polyline frontEdge = Bezier(shoulder, shoulder + Vec2{0, -45}, point + Vec2{22, 42}, point);
    FoldedCollar collar{kCollar, {}, {m.sheet / 2, m.sheet - 160}};
    // Runs from one front end around the nape to the other, 53 ribs in all. Rib 9 is the shoulder,
    // reached by the back edge at t = 1.
    for (int i = -kBehind - kBefore; i <= kBehind + kBefore; ++i) {
        const bool mirrored = i<0, isFront = std::abs(i)> kBehind;
        const float t = isFront ? float(std::abs(i) - kBehind) / kBefore : float(std::abs(i)) / kBehind;
        collar.ribs.push_back({band.OnSheet({isFront ? behind + before * t : behind * t, m.collar - 0.5f}, mirrored),
                               (isFront ? front : back).OnSheet(PointAt(isFront ? frontEdge : backEdge, t), mirrored),
                               isFront ? mix(kHeight, 1.0f, SmoothStep(0.25f, 1.05f, t)) : kHeight});
    }
    return collar;
}

namespace {

struct Ring {
    float inset, lift, shade;
};

// Rings of one shape (within -1…1, closed) from the outline to the middle.
Layer DrawPad(const Polyline& shape, Vec2 middle, Vec2 half, std::initializer_list<Ring> rings, Vec2 place) {
    Layer pad{kCollar, int(shape.size())};
    for (const Ring& ring : rings) {
        for (Vec2 p : shape) {
            // The inset comes off both half sizes, so the margin is equally wide all round: 17 by
            // 62 with inset 4 becomes 13 by 58.
            pad.on.push_back(middle + p * (half - ring.inset));
            pad.place.push_back(place + p * (half - ring.inset));
        }
        pad.lift.push_back(ring.lift);
        pad.shade.push_back(ring.shade);
    }
    return pad;
}

}  // namespace

std::vector<Layer> DrawPlacket(const ShirtMeasures& m, const Piece& front) {
    constexpr Vec2 kHalf{17, 62};
    const Vec2 top = front.onSheet + Vec2{0, -m.frontDrop + 3}, place{m.sheet / 2, m.sheet - 320};
    Polyline strip{{0, 1}}, circle;
    for (int i = 0; i <= 12; ++i) strip.push_back({-1, 1 - 1.97f * i / 12});
    strip.insert(strip.end(), {{-0.9f, -1}, {0, -1}, {0.9f, -1}});
    for (int i = 12; i >= 0; --i) strip.push_back({1, 1 - 1.97f * i / 12});
    strip.push_back(strip.front());
    for (int i = 0; i <= 12; ++i) circle.push_back({Sine(kPi * i / 6), Cosine(kPi * i / 6)});
    std::vector<Layer> layers{DrawPad(
        strip, top - Vec2{0, kHalf.y}, kHalf,
        {{0, 0, 0.4f}, {0.7f, 2, 0.9f}, {2.6f, 2.3f, 1}, {3.3f, 2, 0.62f}, {4, 2.3f, 1}, {kHalf.x, 2.5f, 1}}, place)};
    // The rims start at lift 2.3, no higher than the strip's middle, so that the buttons sit on it
    // without a gap.
    for (float down : {20.0f, 56.0f, 92.0f}) {
        layers.push_back(DrawPad(circle, top - Vec2{0, down}, {6.4f, 6.4f},
                                 {{0, 2.3f, 0.15f}, {1, 4.8f, 0.8f}, {2.4f, 4.9f, 1}, {6.39f, 4.2f, 0.5f}}, place));
    }
    return layers;
}

}  // namespace ostrel::content::garments
