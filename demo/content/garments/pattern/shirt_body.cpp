/*
 * Turns a cut into millimetre measures, the measures into four curves of a half body, and the
 * curves into a closed piece. Points have x from the centre line outwards and y downwards as
 * negative numbers from the highest shoulder point. The sleeve and collar call the same outline
 * function, so changing a curve here also changes the seams they are fitted to.
 */
#include "demo/content/garments/pattern/shirt.h"

namespace ostrel::content::garments {

// The figure is tested before the fit, so a slim female cut gets the female numbers alone.
ShirtMeasures MeasureShirt(const Cut& cut) {
    ShirtMeasures m;
    if (cut.figure == Figure::Female) {
        m.chest = 247, m.waist = 232, m.hem = 259, m.length = 665, m.neck = 77, m.shoulder = 197, m.armpit = 212;
        m.frontDrop = 104, m.sleeve = 196, m.sleeveHem = 152, m.cap = 120;
    } else if (cut.fit == Fit::Slim) {
        m.chest = 258, m.waist = 238, m.hem = 259, m.armpit = 220, m.sleeveHem = 158, m.sleeve = 225;
    }
    // These are relative changes and must follow the assignments above, which overwrite frontDrop:
    // a female V neck gets 104 + 58 = 162.
    if (cut.neck == Neck::V) m.frontDrop += 58;
    if (cut.neck == Neck::Polo) m.frontDrop -= 8, m.collar = 16;
    return m;
}

// The curves run on from each other: hem to armpit, armpit to shoulder tip, shoulder tip to neck,
// neck to centre line.
BodyOutline OutlineShirtBody(const ShirtMeasures& m, const Cut& cut, bool front) {
    BodyOutline b;
    // Larger at the front, so that its armhole is hollowed further towards the centre.
    const float inset = front ? 22.0f : 8.0f;
    b.side = Bezier({m.hem, -m.length}, {m.hem, -m.length + 130}, {m.waist - 6, -m.armpit - 170}, {m.chest, -m.armpit});
    b.armhole = Bezier({m.chest, -m.armpit}, {m.chest - (front ? 62 : 52), -m.armpit - 2},
                       {m.shoulder - inset, -m.armpit + 96}, {m.shoulder, -m.slope});
    b.shoulder = {{m.shoulder, -m.slope}, {m.neck, 0}};
    if (!front) {
        b.neck = Bezier({m.neck, 0}, {m.neck - 14, -m.backDrop}, {m.neck * 0.5f, -m.backDrop}, {0, -m.backDrop});
    } else if (cut.neck == Neck::V) {
        b.neck = Bezier({m.neck, 0}, {m.neck - 8, -52}, {m.neck * 0.42f, -m.frontDrop + 50}, {0, -m.frontDrop});
    } else {
        b.neck =
            Bezier({m.neck, 0}, {m.neck - 3, -m.frontDrop * 0.62f}, {m.neck * 0.58f, -m.frontDrop}, {0, -m.frontDrop});
    }
    return b;
}

Vec3 WrapShirtBody(const ShirtMeasures& m, Vec2 p, bool front) {
    const float angle = Clamp01(p.x / m.chest) * kPi / 2;
    const float shoulderLine = -m.slope * Clamp01((p.x - m.neck) / (m.shoulder - m.neck));
    // Falls from 1 at the shoulder line to 0 at 130 below it. The dome is then 0 at the shoulder,
    // where front and back meet at z = -5, and 0.87 at 65 below.
    const float below = 1 - Clamp01((shoulderLine - p.y) / 130);
    const float dome = std::sqrt(std::max(0.0f, 1 - below * below));
    return {238 * Sine(angle), 1572 + p.y, -5 + (front ? 168 : -172) * Cosine(angle) * dome};
}

Piece DrawShirtBody(const ShirtMeasures& m, const Cut& cut, bool front) {
    const BodyOutline b = OutlineShirtBody(m, cut, front);
    const std::string end = front ? "_front" : "_back";
    Piece piece;
    piece.name = front ? "front" : "back";
    // One closed loop, starting with the hem. The parted sides bear the names used by sleeve and
    // collar.
    piece.sides = {
        {{{0, -m.length}, {m.hem, -m.length}}},
        {b.side, "side"},
        {Between(b.armhole, 0, kArmholeLow), "armhole_low" + end},
        {Between(b.armhole, kArmholeLow, kArmholeHigh), "armhole_middle" + end},
        {Between(b.armhole, kArmholeHigh, 1), "armhole_high" + end},
        {b.shoulder, "shoulder"},
        {Between(b.neck, 0, kNeckSplit), "neck_side" + end},
        {Between(b.neck, kNeckSplit, 1), "neck_middle" + end},
        {{{0, b.neck.back().y}, {0, -m.length}}, "centre" + end, false, true},
    };
    piece.area = [](Vec2, bool) { return kBody; };
    piece.wrap = [=](Vec2 p) { return WrapShirtBody(m, p, front); };
    piece.onSheet = piece.mirroredOnSheet = {m.sheet * (front ? 0.25f : 0.75f), m.length + 25};
    piece.frame.facing = front ? 1.0f : -1.0f;
    return piece;
}

}  // namespace ostrel::content::garments
