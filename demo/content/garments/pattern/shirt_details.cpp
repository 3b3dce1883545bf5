// Sleeves and collars.
#include "demo/content/garments/pattern/figure.h"
#include "demo/content/garments/pattern/shirt.h"

namespace ostrel::content::garments {
namespace {

// One half, from the underarm corner up to the crown. The last two control points share y = 0, so
// the curve arrives level and its mirror image continues it without a kink.
Polyline SleeveCap(const ShirtMeasures& m, float half) {
    return Bezier({half, -m.cap}, {half * 0.66f, -m.cap + 2}, {half * 0.50f, 0}, {0, 0});
}

// Half the width at which the cap fits the armhole.
float FitSleeve(const ShirtMeasures& m, const Cut& cut) {
    const float front = LineLength(OutlineShirtBody(m, cut, true).armhole);
    const float back = LineLength(OutlineShirtBody(m, cut, false).armhole);
    // Both halves of the cap have the same shape, so they are fitted to the mean of the two
    // armholes, plus one per cent of ease.
    const float armhole = (front + back) / 2 * 1.01f;
    // Halves the interval until the cap is as long as the armhole, which works because a wider cap
    // is longer. The first try is 215; if that is too short, the next is 267.5. An armhole out of
    // reach gives a result at one of the limits, without an error.
    float low = 110, high = 320;
    for (int i = 0; i < 24; ++i) {
        const float half = (low + high) / 2;
        (LineLength(SleeveCap(m, half)) < armhole ? low : high) = half;
    }
    return low;
}

// A tube around the arm.
Vec3 WrapSleeve(const ShirtMeasures& m, const Mannequin& body, float half, float hem, Vec2 p) {
    // Constant beside the cap, then a straight taper to the hem, the same taper as the underarm
    // edge drawn in DrawSleeve.
    const float width = p.y > -m.cap ? half : mix(half, hem, (-m.cap - p.y) / (m.sleeve - m.cap));
    // The crown starts 45 before the arm's zero point. The angle reaches ±π at the two underarm
    // edges, which therefore meet on the inner side. A width of 200 would close at radius 63.7;
    // the tube gets 81.7, to stand clear of the arm.
    const float along = -p.y - 45, angle = p.x / width * kPi, radius = width / kPi * 1.22f + 4;
    const Vec3 down = Normalised(ArmAt(body, along + 5) - ArmAt(body, along - 5)), outer{-down.y, down.x, 0};
    const Vec3 axis = along < 0 ? ArmAt(body, 0) + down * along : ArmAt(body, along);
    return axis + outer * (radius * Cosine(angle)) + Vec3{0, 0, radius * Sine(angle)};
}

}  // namespace

Piece DrawSleeve(const ShirtMeasures& m, const Cut& cut) {
    const float half = FitSleeve(m, cut), cuffY = -m.sleeve + m.cuff;
    const float hem = std::min(m.sleeveHem, half - 7);  // a short sleeve narrows a little towards its hem
    // Lies on the straight line from hem to cap, so cuff and underarm continue each other: 24 of
    // 110, or 0.22 of the way, with the default measures.
    const float cuffHalf = mix(hem, half, m.cuff / (m.sleeve - m.cap));
    const Polyline front = SleeveCap(m, half);
    // The shares still count from the underarm, but the result runs from the crown down. That is
    // why the parts are asked for in the order high, middle, low.
    auto back = [&](float from, float to) {
        Polyline line = Between(front, from, to);
        for (Vec2& p : line) p.x = -p.x;
        return Reversed(line);
    };
    Piece piece;
    piece.name = "sleeve";
    // The flag is set where a side runs against its namesake: the body's armhole climbs from
    // armpit to shoulder, the sleeve's back half descends.
    piece.sides = {
        {{{-hem, -m.sleeve}, {hem, -m.sleeve}}},
        {{{hem, -m.sleeve}, {cuffHalf, cuffY}}, "cuff"},
        {{{cuffHalf, cuffY}, {half, -m.cap}}, "underarm"},
        {Between(front, 0, kArmholeLow), "armhole_low_front"},
        {Between(front, kArmholeLow, kArmholeHigh), "armhole_middle_front"},
        {Between(front, kArmholeHigh, 1), "armhole_high_front"},
        {back(kArmholeHigh, 1), "armhole_high_back", true},
        {back(kArmholeLow, kArmholeHigh), "armhole_middle_back", true},
        {back(0, kArmholeLow), "armhole_low_back", true},
        {{{-half, -m.cap}, {-cuffHalf, cuffY}}, "underarm", true},
        {{{-cuffHalf, cuffY}, {-hem, -m.sleeve}}, "cuff", true},
    };
    piece.designLines = {{{-cuffHalf, cuffY}, {cuffHalf, cuffY}}};
    piece.area = [=](Vec2 p, bool mirrored) { return p.y < cuffY ? kCuffs : mirrored ? kSleeveRight : kSleeveLeft; };
    piece.wrap = [=, body = Mannequin{cut.figure}](Vec2 p) { return WrapSleeve(m, body, half, hem, p); };
    piece.onSheet = {m.sheet - half - 14, m.sheet - 16};
    piece.mirroredOnSheet = {half + 14, m.sheet - 16};
    piece.frame.trunk = false;
    piece.frame.facing = -1;
    return piece;
}

Piece DrawCollar(const ShirtMeasures& m, const Cut& cut) {
    // The back is reversed so that both curves make one path from the nape over the shoulder to
    // the middle of the front. Its length is the collar's x axis.
    const Polyline back = Reversed(OutlineShirtBody(m, cut, false).neck), front = OutlineShirtBody(m, cut, true).neck;
    const float backLength = LineLength(back), frontLength = LineLength(front), whole = backLength + frontLength;
    // The two ends of a V collar meet in a mitre, those of a round one in a straight seam.
    const Vec2 end = front.back() - PointAt(front, 0.85f);
    // Shortens the upper edge according to the steepness of the neckline's last 15 per cent: slope
    // 1.5 and height 20 give 27.6.
    const float mitre = cut.neck == Neck::V ? m.collar * std::abs(end.y / end.x) * 0.92f : 0;
    auto at = [](float from, float to) { return Polyline{{from, 0}, {to, 0}}; };
    Piece piece;
    piece.name = "collar";
    // The body parts its neck counting from the shoulder, the collar's back counts from the nape,
    // hence 1 - kNeckSplit.
    piece.sides = {
        {at(0, backLength * (1 - kNeckSplit)), "neck_middle_back", true},
        {at(backLength * (1 - kNeckSplit), backLength), "neck_side_back", true},
        {at(backLength, backLength + frontLength * kNeckSplit), "neck_side_front"},
        {at(backLength + frontLength * kNeckSplit, whole), "neck_middle_front"},
        {{{whole, 0}, {whole - mitre, m.collar}}, "collar_front", false, true},
        {{{whole - mitre, m.collar}, {0, m.collar}}},
        {{{0, m.collar}, {0, 0}}, "collar_back", false, true},
    };
    piece.area = [](Vec2, bool) { return kCollar; };
    piece.wrap = [=](Vec2 p) {
        const bool behind = p.x < backLength;
        const Vec2 on = behind ? PointAt(back, p.x / backLength) : PointAt(front, (p.x - backLength) / frontLength);
        const Vec3 w = WrapShirtBody(m, on, !behind);
        // At y = 0 this is exactly the body's neckline. At y = 20 the collar has risen 16 and
        // drawn in by 12 per cent.
        return Vec3{w.x * (1 - 0.006f * p.y), w.y + 0.8f * p.y, w.z * (1 - 0.006f * p.y)};
    };
    piece.onSheet = piece.mirroredOnSheet = {m.sheet / 2, m.sheet - m.collar - 20};
    piece.frame.facing = -1;
    piece.frame.elastic = {0.95f, 1};
    piece.frame.seamless = cut.neck != Neck::V;
    piece.spacing = 10;
    piece.stiffness = 6;
    return piece;
}

}  // namespace ostrel::content::garments
