#include "demo/content/garments/paint/sheet.h"

namespace ostrel::content::garments {
namespace {

void LayDown(Sheet& sheet, int f) {
    Vec2 p[3];
    for (int i = 0; i < 3; ++i) p[i] = sheet.cloth.sheet[sheet.cloth.triangles[f][i]] * sheet.scale;
    const float whole = Cross(p[1] - p[0], p[2] - p[0]);
    if (whole == 0) return;
    const Vec2 low = min(min(p[0], p[1]), p[2]), high = max(max(p[0], p[1]), p[2]);
    for (int y = std::max(0, int(low.y)); y <= std::min(sheet.size - 1, int(high.y) + 1); ++y) {
        for (int x = std::max(0, int(low.x)); x <= std::min(sheet.size - 1, int(high.x) + 1); ++x) {
            const Vec2 q{x + 0.5f, y + 0.5f};
            bool inside = true;
            for (int e = 0; e < 3 && inside; ++e) inside = Cross(p[(e + 1) % 3] - p[e], q - p[e]) / whole > -1e-5f;
            if (!inside) continue;
            const size_t i = size_t(y) * sheet.size + x;
            sheet.triangle[i] = f, sheet.covered[i] = 1;
        }
    }
}

// Every ring of the margin takes its pixels from the ring before.
void AddMargin(Sheet& sheet) {
    const size_t row = size_t(sheet.size);
    std::vector<size_t> rim;
    for (size_t i = 0; i < sheet.Count(); ++i) {
        if (sheet.covered[i]) rim.push_back(i);
    }
    for (int ring = 0; ring < sheet.size / 160; ++ring) {
        std::vector<size_t> next;
        for (size_t i : rim) {
            const size_t x = i % row, y = i / row;
            if (x == 0 || y == 0 || x + 1 == row || y + 1 == row) continue;
            for (size_t j : {i - 1, i + 1, i - row, i + row}) {
                if (sheet.triangle[j] >= 0) continue;
                sheet.triangle[j] = sheet.triangle[i];
                next.push_back(j);
            }
        }
        rim.swap(next);
    }
}

// Both halves of a piece own a copy of the centre line; one place on the sheet is one point.
std::vector<int> NumberPlaces(const Cloth& cloth) {
    std::map<std::pair<long, long>, int> places;
    std::vector<int> numbers;
    for (Vec2 p : cloth.sheet) {
        const std::pair<long, long> place{std::lround(p.x * 20), std::lround(p.y * 20)};
        numbers.push_back(places.try_emplace(place, int(places.size())).first->second);
    }
    return numbers;
}

}  // namespace

Sheet::Sheet(const Cloth& worn, int pixels)
    : cloth(worn),
      size(pixels),
      scale(pixels / worn.sheetSize),
      triangle(size_t(pixels) * pixels, -1),
      covered(triangle.size()) {
    for (int f = 0; f < int(cloth.triangles.size()); ++f) LayDown(*this, f);
    AddMargin(*this);
}

std::vector<Stretch> FindLines(const Cloth& cloth) {
    struct Use {
        int count = 0, area = -1;
        bool isMixed = false;
    };
    std::map<std::pair<int, int>, Use> onSheet;
    std::map<std::pair<int, int>, int> onCloth;
    const std::vector<int> place = NumberPlaces(cloth);
    auto edgeOnSheet = [&](const Triangle& t, int e) { return std::minmax({place[t[e]], place[t[(e + 1) % 3]]}); };
    for (size_t f = 0; f < cloth.triangles.size(); ++f) {
        for (int e = 0; e < 3; ++e) {
            Use& use = onSheet[edgeOnSheet(cloth.triangles[f], e)];
            if (use.count++ && use.area != cloth.area[f]) use.isMixed = true;
            use.area = cloth.area[f];
            ++onCloth[cloth.Edge(cloth.triangles[f], e)];
        }
    }
    std::vector<Stretch> lines;
    for (size_t f = 0; f < cloth.triangles.size(); ++f) {
        const Triangle& t = cloth.triangles[f];
        for (int e = 0; e < 3; ++e) {
            const Use& use = onSheet[edgeOnSheet(t, e)];
            if (use.count > 1 && !use.isMixed) continue;
            const bool isSewn = onCloth[cloth.Edge(t, e)] > 1;
            const LineKind kind = use.count > 1 ? LineKind::Design : isSewn ? LineKind::Seam : LineKind::Hem;
            lines.push_back({cloth.sheet[t[e]], cloth.sheet[t[(e + 1) % 3]], kind, cloth.piece[f], cloth.area[f]});
        }
    }
    return lines;
}

}  // namespace ostrel::content::garments
