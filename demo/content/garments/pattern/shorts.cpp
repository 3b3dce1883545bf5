// Shorts: four leg panels, an elastic waistband and a drawstring.
#include "demo/content/garments/pattern/pattern.h"

namespace ostrel::content::garments {
namespace {

enum ShortsArea { kBody, kSide, kWaist, kPiping };
constexpr float kWaistHeight = 1000, kBand = 36, kSheet = 990, kPanelTop = 44;

struct Measures {
    float waist = 240, hip = 248;    // a quarter of the girth
    float rise = 214, length = 422;  // from the band down to the crotch and to the hem
    float crotchFront = 50, crotchBack = 104;
    float hemIn = 22, hemOut = 264;  // the leg opening, from the centre line
    float hemDrop = 6;               // at the inseam, so that the hems of legs that stand apart are level
    float panel = 84;                // width of the side panel at the hem
};

Measures MeasureShorts(const Cut& cut) {
    Measures m;
    if (cut.figure == Figure::Female) m.waist = 232, m.hip += 8, m.rise = 200, m.length = 400;
    if (cut.fit == Fit::Slim) m.length -= 12, m.hemOut -= 6, m.hemIn -= 4, m.panel = 66;
    return m;
}

Vec3 Wrap(const Measures& m, Vec2 p, bool front) {
    const float crotch = front ? m.crotchFront : m.crotchBack, face = front ? 1.0f : -1.0f;
    const float angle = Clamp01(p.x / m.hip) * kPi / 2;
    const float tilt = -14 * face * Cosine(angle) * (1 - Clamp01(-p.y / 200));  // a waist sits lower in front
    const float height = kWaistHeight + 12 + p.y + tilt;
    const Vec3 hips{196 * Sine(angle), height, face * 150 * Cosine(angle)};
    const float inner = -mix(crotch, m.hemIn, Clamp01((-p.y - m.rise) / (m.length - m.rise)));
    const float around = Clamp01((m.hip - p.x) / (m.hip - inner)) * kPi;
    const Vec3 leg{118 + 112 * Cosine(around), height, face * 118 * Sine(around)};
    return mix(hips, leg, SmoothStep(m.rise - 110, m.rise - 5, -p.y));
}

// Where the side panel meets the leg, from the hem up to the band.
Polyline PanelLine(const Measures& m, bool front) {
    const float bottom = m.hemOut - m.panel, top = m.waist - kPanelTop;
    return Bezier({bottom, -m.length}, {bottom - 6, -m.length + 120}, {top - 2, -150}, {top, front ? 0.0f : 2.9f});
}

Piece DrawLeg(const Measures& m, bool front) {
    const std::string end = front ? "_front" : "_back";
    const float crotch = front ? m.crotchFront : m.crotchBack, raise = front ? -8.0f : 18.0f;
    const float hemIn = front ? m.hemIn : m.hemIn + 24;
    const Polyline side =
        Bezier({m.hemOut, -m.length}, {m.hemOut - 4, -m.length + 130}, {m.hip + 3, -150}, {m.waist, 0});
    const Polyline centre = Bezier({0, raise}, {0, -m.rise * 0.62f}, {-4, -m.rise + 4}, {-crotch, -m.rise});
    const Polyline panel = PanelLine(m, front);
    const Vec2 fork{-crotch, -m.rise}, inner{-hemIn, -m.length - m.hemDrop};
    const Polyline hem = Bezier(inner, inner + Vec2{70, -2}, panel.front() - Vec2{70, 2}, panel.front());
    Piece piece;
    piece.name = front ? "front leg" : "back leg";
    piece.sides = {
        {hem},
        {{panel.front(), {m.hemOut, -m.length}}},
        {side, "side"},
        {{{m.waist, 0}, panel.back()}, "waist_side" + end},
        {{panel.back(), {0, raise}}, "waist_middle" + end},
        {centre, "centre" + end, false, true},
        {Bezier(fork, mix(fork, inner, 0.3f) + Vec2{5, 0}, mix(fork, inner, 0.7f) + Vec2{3, 0}, inner), "inseam"},
    };
    piece.designLines = {panel};
    Polyline flank = panel;  // closed far outside the piece
    flank.insert(flank.end(), {{m.waist, 60}, {900, 60}, {900, -900}, {panel.front().x, -900}});
    piece.area = [=](Vec2 p, bool) { return IsInside(flank, p) ? kSide : kBody; };
    piece.wrap = [=](Vec2 p) { return Wrap(m, p, front); };
    // The crotch reaches past the centre line, so that the two legs lie apart on the sheet.
    const float apart = crotch + 8, facing = front ? 1.0f : -1.0f;
    const float y = m.length + (front ? 16.0f : m.length + 44);
    piece.frame.facing = facing;
    piece.frame.gathers = 62;
    piece.spacing = 18;
    piece.onSheet = {kSheet / 2 + facing * apart, y};
    piece.mirroredOnSheet = {kSheet / 2 - facing * apart, y};
    return piece;
}

Piece DrawWaistband(const Measures& m) {
    const float quarter = m.waist, whole = 2 * quarter, split = kPanelTop;
    auto at = [](float from, float to) { return Polyline{{from, 0}, {to, 0}}; };
    Piece piece;
    piece.name = "waistband";
    piece.sides = {
        // from the middle of the back to the middle of the front
        {at(0, quarter - split), "waist_middle_back", true},
        {at(quarter - split, quarter), "waist_side_back", true},
        {at(quarter, quarter + split), "waist_side_front"},
        {at(quarter + split, whole), "waist_middle_front"},
        {{{whole, 0}, {whole, kBand}}, "band_front", false, true},
        {{{whole, kBand}, {0, kBand}}},
        {{{0, kBand}, {0, 0}}, "band_back", false, true},
    };
    for (Side& side : piece.sides) side.held = !side.centre;
    piece.area = [](Vec2, bool) { return kWaist; };
    piece.wrap = [=](Vec2 p) {
        const bool front = p.x > quarter;
        const Vec3 w = Wrap(m, {front ? whole - p.x : p.x, 0}, front);
        return Vec3{w.x, w.y + p.y, w.z};
    };
    piece.onSheet = piece.mirroredOnSheet = {kSheet / 2, kSheet - kBand - 12};
    piece.frame.facing = -1;
    piece.frame.elastic = {0.87f, 1};
    piece.frame.seamless = true;
    piece.frame.gathers = 1;
    piece.spacing = 12;
    piece.stiffness = 3;
    return piece;
}

// The two ends of the drawstring come out of the band beside the middle and hang down. It has the piping's colour.
std::vector<Trim> Drawstring(const Measures& m, const Piece& band, const Piece& front) {
    std::vector<Trim> trims;
    for (bool mirrored : {false, true}) {
        Trim cord{kPiping, {band.OnSheet({2 * m.waist - 13, kBand * 0.45f}, mirrored)}, 5.6f, 2.8f, true, {52, 60}};
        const float slant = mirrored ? 0.5f : 1.1f, step = mirrored ? 7.0f : 8.0f;
        for (int i = 0; i <= 10; ++i) cord.on.push_back(front.OnSheet({13 + slant * i, -2 - step * i}, mirrored));
        trims.push_back(cord);
    }
    return trims;
}

std::vector<Trim> PanelPiping(const Measures& m, const Piece& front, const Piece& back) {
    std::vector<Trim> trims;
    for (bool mirrored : {false, true}) {
        for (const Piece* piece : {&front, &back}) {
            const Polyline line = PanelLine(m, piece == &front);
            Trim trim{kPiping};
            trim.place = {40, 60};
            const int steps = int(LineLength(line) / 7);
            for (int i = 0; i <= steps; ++i) {
                trim.on.push_back(piece->OnSheet(PointAt(line, mix(0.006f, 0.995f, float(i) / steps)), mirrored));
            }
            trims.push_back(trim);
        }
    }
    return trims;
}

}  // namespace

Pattern DrawShorts(const Cut& cut) {
    const Measures m = MeasureShorts(cut);
    const Piece band = DrawWaistband(m), front = DrawLeg(m, true), back = DrawLeg(m, false);
    Pattern pattern;
    pattern.sheetSize = kSheet;
    pattern.areas = {
        {"Body", cut.textile, true}, {"Side", cut.textile, true}, {"Waist", 11, false, true}, {"Piping", 2}};
    pattern.pieces = {band, front, back};
    pattern.trims = PanelPiping(m, front, back);
    for (const Trim& cord : Drawstring(m, band, front)) pattern.trims.push_back(cord);
    pattern.patches = {
        {"FrontLeg", front.OnSheet({108, -m.length + 88}, false), {80, 80}},
        {"FrontNumber", front.OnSheet({108, -m.length + 88}, true), {80, 80}},
        {"BackTop", back.OnSheet({110, -62}, true), {60, 60}},
    };
    return pattern;
}

}  // namespace ostrel::content::garments
