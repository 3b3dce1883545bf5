#include "engine/gfx/flat/painter.h"

namespace engine {
namespace {

float Cross(glm::vec2 a, glm::vec2 b) {
    return a.x * b.y - a.y * b.x;
}

bool IsInside(glm::vec2 point, glm::vec2 a, glm::vec2 b, glm::vec2 c) {
    return Cross(b - a, point - a) >= 0 && Cross(c - b, point - b) >= 0 && Cross(a - c, point - c) >= 0;
}

// Cuts off one corner after another; points run counter-clockwise.
template <class OnTriangle>
void CutIntoTriangles(const std::vector<glm::vec2>& points, OnTriangle onTriangle) {
    std::vector<int> left(points.size());
    for (size_t i = 0; i < points.size(); ++i) left[i] = static_cast<int>(i);
    size_t at = 0, misses = 0;
    while (left.size() > 2 && misses <= left.size()) {
        const size_t count = left.size();
        const int before = left[(at + count - 1) % count], here = left[at % count], after = left[(at + 1) % count];
        const glm::vec2 a = points[before], b = points[here], c = points[after];
        const bool isEar =
            Cross(b - a, c - b) >= 0 && std::none_of(left.begin(), left.end(), [&](int other) {
                return other != before && other != here && other != after && IsInside(points[other], a, b, c);
            });
        if (isEar) {
            onTriangle(a, b, c);
            left.erase(left.begin() + static_cast<ptrdiff_t>(at % count));
            misses = 0;
        } else {
            ++at;
            ++misses;
        }
        if (at >= left.size()) at = 0;
    }
}

}  // namespace

// The edge fades over one pixel, half of it inside.
void FlatPainter::PaintPolygon(const DrawList::PolygonEntry& entry) {
    std::vector<glm::vec2> points;
    for (unsigned i = 0; i < entry.count; ++i) {
        const glm::vec2 point = m_toPixels * m_list.m_points[entry.first + i];
        if (points.empty() || point != points.back()) points.push_back(point);
    }
    while (points.size() > 1 && points.front() == points.back()) points.pop_back();
    if (points.size() < 3) return;
    float area = 0;
    const size_t count = points.size();
    for (size_t i = 0; i < count; ++i) area += Cross(points[i], points[(i + 1) % count]);
    if (area < 0) std::reverse(points.begin(), points.end());

    std::vector<glm::vec2> inner(count), outer(count);
    Box around{points[0].x, points[0].y, 0, 0};
    for (size_t i = 0; i < count; ++i) {
        const glm::vec2 in = points[i] - points[(i + count - 1) % count], out = points[(i + 1) % count] - points[i];
        const float inLength = std::hypot(in.x, in.y), outLength = std::hypot(out.x, out.y);
        const glm::vec2 sideIn{in.y / inLength, -in.x / inLength}, sideOut{out.y / outLength, -out.x / outLength};
        const glm::vec2 side = (sideIn + sideOut) / std::max(0.3f, 1 + sideIn.x * sideOut.x + sideIn.y * sideOut.y);
        inner[i] = points[i] - side * 0.5f;
        outer[i] = points[i] + side * 0.5f;
        around = around.Joined({outer[i].x - 0.5f, outer[i].y - 0.5f, 1, 1});
    }
    if (!around.Overlaps(m_clip)) return;
    Batches::Batch& batch = m_batches.Take(KeyFor(FlatProgram::Solid, true, 0, around, false), around.Cut(m_clip));
    const Colour colour = entry.colour.Faded(m_opacity);
    const Pixel full = ToPixel(colour), none = ToPixel(colour.WithAlpha(0));
    CutIntoTriangles(inner, [&](glm::vec2 a, glm::vec2 b, glm::vec2 c) {
        for (const glm::vec2 point : {a, b, c, c}) batch.plain.push_back({point, {}, full});
    });
    for (size_t i = 0; i < count; ++i) {
        const size_t next = (i + 1) % count;
        batch.plain.push_back({inner[i], {}, full});
        batch.plain.push_back({outer[i], {}, none});
        batch.plain.push_back({outer[next], {}, none});
        batch.plain.push_back({inner[next], {}, full});
    }
}

}  // namespace engine
