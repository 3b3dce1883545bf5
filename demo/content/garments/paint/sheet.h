// The pattern sheet as pictures: everything that is painted in the flat and worn round. Rows start at the bottom.
#pragma once
#include "demo/content/garments/cloth/cloth.h"
#include "engine/gfx/picture.h"

namespace ostrel::content::garments {

using engine::Colour;
using engine::ToPixel;

// Which triangle of the cloth lies under each pixel, with a margin around every piece so that filtering a texture never
// fetches the empty paper beside a seam.
struct Sheet {
    Sheet(const Cloth&, int size);

    size_t Count() const { return triangle.size(); }
    Vec2 Millimetres(size_t i) const { return Vec2{i % size + 0.5f, i / size + 0.5f} * (1 / scale); }
    bool HasCloth(size_t i) const { return triangle[i] >= 0; }
    int Area(size_t i) const { return cloth.area[triangle[i]]; }
    int Piece(size_t i) const { return cloth.piece[triangle[i]]; }
    const PieceFrame& Frame(size_t i) const { return cloth.frames[Piece(i)]; }

    const Cloth& cloth;
    int size;                      // pixels along an edge
    float scale;                   // pixels in a millimetre
    std::vector<int> triangle;     // -1: nothing near
    std::vector<uint8_t> covered;  // 1 on the piece itself, 0 on its margin
};

enum class LineKind { Hem, Seam, Design };  // a free edge, a sewn one, or the border of two colour areas

struct Stretch {  // the cloth lies to its left
    Vec2 from, to;
    LineKind kind;
    int piece, area;
};
std::vector<Stretch> FindLines(const Cloth&);

// Calls `visit(pixel, distance, along)` for the pixels within `reach` millimetres of a stretch; `along` runs from 0
// to 1.
template <class Visit>
void VisitNear(const Sheet& sheet, const Stretch& stretch, float reach, Visit visit) {
    const Vec2 d = stretch.to - stretch.from;
    const float whole = length(d);
    if (whole <= 0) return;
    auto pixel = [&](float v) { return std::clamp(int(v * sheet.scale), 0, sheet.size - 1); };
    const Vec2 low = min(stretch.from, stretch.to) - reach, high = max(stretch.from, stretch.to) + reach;
    for (int y = pixel(low.y); y <= pixel(high.y); ++y) {
        for (int x = pixel(low.x); x <= pixel(high.x); ++x) {
            const size_t i = size_t(y) * sheet.size + x;
            const Vec2 p = sheet.Millimetres(i) - stretch.from;
            const float along = std::clamp(dot(p, d) / whole, 0.0f, whole) / whole;
            const float distance = length(p - d * along);
            if (distance <= reach) visit(i, distance, along);
        }
    }
}

}  // namespace ostrel::content::garments
