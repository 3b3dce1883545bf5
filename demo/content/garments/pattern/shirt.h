// The parts of a shirt's paper pattern, which have to fit each other.
#pragma once
#include "demo/content/garments/pattern/pattern.h"

namespace ostrel::content::garments {

enum ShirtArea { kBody, kSleeveRight, kSleeveLeft, kCollar, kCuffs, kPiping, kLunetta };

struct ShirtMeasures {
    float chest = 268;  // a quarter of the girth
    float waist = 262, hem = 267;
    float length = 715;  // from the highest point of the shoulder
    float neck = 80, shoulder = 216, slope = 66, armpit = 224;
    float frontDrop = 98, backDrop = 10;
    float collar = 20;
    float sleeve = 240, sleeveHem = 172, cuff = 24, cap = 130;
    float sheet = 1180;  // the smallest square that holds the pieces: fewer millimetres leave more pixels for each
};
ShirtMeasures MeasureShirt(const Cut&);

struct BodyOutline {
    Polyline side, armhole, shoulder, neck;
};
BodyOutline OutlineShirtBody(const ShirtMeasures&, const Cut&, bool front);

constexpr float kArmholeLow = 0.30f, kArmholeHigh = 0.72f;  // where the armhole's seam is parted
constexpr float kNeckSplit = 0.42f;                         // …and the neck's

// Around the chest as a wide dome; the cloth then shrinks onto the body from outside.
Vec3 WrapShirtBody(const ShirtMeasures&, Vec2, bool front);

Piece DrawShirtBody(const ShirtMeasures&, const Cut&, bool front);
Piece DrawSleeve(const ShirtMeasures&, const Cut&);
Piece DrawCollar(const ShirtMeasures&, const Cut&);

// Covers the collar seam inside the back and carries the size label.
Layer DrawHalfMoon(const ShirtMeasures&, const Cut&, const Piece& back);
FoldedCollar DrawFoldedCollar(const ShirtMeasures&, const Cut&, const Piece& band, const Piece& front,
                              const Piece& back);
// The strip below a folded collar, and its buttons.
std::vector<Layer> DrawPlacket(const ShirtMeasures&, const Piece& front);

}  // namespace ostrel::content::garments
