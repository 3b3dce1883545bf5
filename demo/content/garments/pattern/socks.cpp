// Knee-high socks. A sock lies flat as two equal sides; the knit closes around them without a seam.
#include "demo/content/garments/pattern/pattern.h"

namespace ostrel::content::garments {
namespace {

enum SocksArea { kLeg, kTop };

// The share of a rising or falling line's length at a height.
float ShareAtHeight(const Polyline& line, float y) {
    // The line has to rise or fall throughout, as the halving keeps one side by comparing heights.
    // A height beyond its ends gives a share near 0 or 1.
    const bool falling = line.front().y > line.back().y;
    float low = 0, high = 1;
    for (int i = 0; i < 30; ++i) {
        const float t = (low + high) / 2;
        ((PointAt(line, t).y > y) == falling ? low : high) = t;
    }
    return low;
}

float DistanceTo(const Polyline& line, Vec2 p) {
    float nearest = 1e9f;
    for (size_t i = 0; i + 1 < line.size(); ++i) {
        // The lower bound on the divisor matters: Joined repeats the point where two curves meet,
        // which makes a segment of length zero.
        const Vec2 d = line[i + 1] - line[i];
        nearest =
            std::min(nearest, length(p - line[i] - d * Clamp01(dot(p - line[i], d) / std::max(dot(d, d), 1e-6f))));
    }
    return nearest;
}

Polyline Joined(std::initializer_list<Polyline> lines) {
    Polyline joined;
    for (const Polyline& line : lines) joined.insert(joined.end(), line.begin(), line.end());
    return joined;
}

// Ribs run down the leg and along the foot. Heel and toes are thicker cups, knitted to and fro; the heel's rows turn at
// a slanting line.
struct SockKnit {
    // The contour down the back and under the foot, and the one over instep and shin. The toes
    // belong to neither, so the two never touch and the division below has a positive sum.
    Polyline behind, before;
    float turnover;

    float operator()(Vec2 p) const {
        constexpr Vec2 kHeelTip{-66, -6};
        constexpr float kRibs = 22, kHeel = 84, kToes = 140;
        auto groove = [](float distance) { return SmoothStep(0, 2.6f, std::abs(distance)) - 1; };
        const Vec2 fromHeel = p - kHeelTip;
        // Signed distance from a 45° line through the heel's tip. Rows follow x on one side and y
        // on the other, so they turn a right angle there.
        const float gore = (fromHeel.x - fromHeel.y) * 0.707f;
        // Positive inside a cup. The heel reaches 84 along the slanting line but only about 69
        // across it.
        const float inHeel = kHeel - length(fromHeel) - 0.22f * std::abs(gore), inCup = std::max(inHeel, p.x - kToes);
        const float back = DistanceTo(behind, p), around = back / (back + DistanceTo(before, p));
        // A whole number of ribs puts a crest on both contours, where the two sides of the sock
        // meet.
        const float ribs = (p.y > turnover ? 0.36f : 0.24f) * Cosine(2 * kPi * kRibs * around);
        const float rows = inHeel > 0 ? 0.15f * Cosine(1.5f * (gore > 0 ? p.x : p.y)) + 0.9f * groove(gore)
                                      : 0.15f * Cosine(1.5f * p.x);
        // Ribs give way to the thicker cup over 4 mm, with a groove along its border; the turnover
        // adds a step of 1.4.
        return mix(ribs, 1.0f + rows, SmoothStep(-1, 3, inCup)) + 0.7f * groove(inCup) +
               1.4f * SmoothStep(-2, 2, p.y - turnover);
    }
};

}  // namespace

Pattern DrawSocks(const Cut& cut) {
    const float top = cut.fit == Fit::Slim ? 420.0f : 445.0f, turnover = top - (cut.fit == Fit::Slim ? 46 : 62);
    // Seen from the wearer's left with the toes to the right: half the girth at every height.
    const Polyline back = Bezier({-84, top}, {-98, top - 130}, {-62, 190}, {-66, 84});
    // Each curve starts where the last one ended, and the rim in piece.sides closes the loop.
    const Polyline heel = Bezier({-66, 84}, {-72, 30}, {-72, -12}, {-20, -14});
    const Polyline sole = Bezier({-20, -14}, {40, -14}, {90, -16}, {128, -16});
    const Polyline toes = Bezier({128, -16}, {204, -12}, {212, 48}, {128, 76});
    const Polyline instep = Bezier({128, 76}, {92, 92}, {52, 108}, {50, 176});
    const Polyline shin = Bezier({50, 176}, {54, 250}, {82, top - 130}, {84, top});
    // Back and shin bend differently, so one height needs two shares. Both contours are parted
    // there and the design line stays level.
    const float backAt = ShareAtHeight(back, turnover), shinAt = ShareAtHeight(shin, turnover);
    Piece piece;
    piece.name = "sock";
    piece.sides = {
        {Between(back, 0, backAt), "turnover_back", false, true},
        {Between(back, backAt, 1), "back", false, true},
        {heel, "heel", false, true},
        {sole, "sole", false, true},
        {toes, "toes", false, true},
        {instep, "instep", false, true},
        {Between(shin, 0, shinAt), "shin", false, true},
        {Between(shin, shinAt, 1), "turnover_shin", false, true},
        {{{84, top}, {-84, top}}, "", false, false, true},
    };
    piece.designLines = {{PointAt(back, backAt), PointAt(shin, shinAt)}};
    piece.area = [=](Vec2 p, bool) { return p.y > turnover ? kTop : kLeg; };
    Polyline outline;
    for (const Side& side : piece.sides) outline.insert(outline.end(), side.line.begin(), side.line.end());
    piece.wrap = [=](Vec2 p) {
        float rim = 1e9f;  // two bowls with their rims together
        for (Vec2 q : outline) {
            // Near the top the rim's points are left out, otherwise the sock would close at its
            // opening like at its contours.
            if (q.y < top - 1 || p.y < top - 200) rim = std::min(rim, length(q - p));
        }
        // Goes from 1 on the outline to 0 at 60 inside. Half-way, at 30, the bowl is 57 of its 66
        // deep; on the outline it is 0, so the mirrored side meets it.
        const float t = 1 - Clamp01(rim / 60);
        return Vec3{66 * std::sqrt(std::max(0.0f, 1 - t * t)), p.y + 4, p.x};
    };
    piece.spacing = 12;
    piece.frame.elastic = {0.9f, 0.9f};
    piece.frame.seamless = true;
    piece.frame.knit = SockKnit{Joined({back, heel, sole}), Joined({instep, shin}), turnover};
    piece.frame.facing = -1;
    piece.frame.trunk = false;
    piece.onSheet = {780, 520};
    piece.mirroredOnSheet = {720, 30};
    Pattern pattern;
    pattern.sheetSize = 1000;
    pattern.areas = {{"Body", 12, true, true}, {"Top", 11, false, true}};
    pattern.pieces = {piece};
    pattern.twinDistance = 250;
    return pattern;
}

}  // namespace ostrel::content::garments
