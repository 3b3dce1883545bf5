/*
 * Fills a closed outline with nearly equal triangles whose edges include the outline and the given
 * inner lines. The fixed points are stored first and never move; a lattice of free points follows
 * them and is connected and smoothed in turns. At the end the fixed edges are looked up in the
 * mesh, and a lost one raises an exception.
 */
#include "demo/content/garments/pattern/triangulate.h"

#include <stdexcept>

namespace ostrel::content::garments {
namespace {

using Edge = std::pair<int, int>;

float DistanceToSegment(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 d = b - a;
    const float t = Clamp01(dot(p - a, d) / std::max(1e-9f, dot(d, d)));
    return length(p - (a + d * t));
}

class Filling {
public:
    Filling(const Polyline& outline, const std::vector<Polyline>& lines, float spacing)
        : m_outline(outline), m_spacing(spacing), m_mesh{outline, {}} {
        const int corners = int(outline.size());
        // The last corner is joined to the first here, so the outline comes without a repeated end
        // point.
        for (int i = 0; i < corners; ++i) m_fixedEdges.push_back({i, (i + 1) % corners});
        for (const Polyline& line : lines) AddLine(line);
        // Taken after the lines and before the lattice: points below this index stay where they
        // are.
        m_fixedPoints = int(m_mesh.points.size());
    }

    FlatMesh Run() {
        AddLattice();
        for (int pass = 0; pass < 4; ++pass) {
            Connect();
            EvenOut();
        }
        // The last smoothing moved points, so the triangles are built once more before the check.
        Connect();
        CheckLines();
        return m_mesh;
    }

private:
    void AddLine(const Polyline& line) {
        int previous = -1;
        // A point within 0.05 of an existing one reuses it, which ties lines to the outline's
        // corners. Neighbouring points of a line must lie further apart than that, or the edge
        // would join a point to itself and fail in CheckLines.
        for (Vec2 p : line) {
            int index = 0;
            while (index < int(m_mesh.points.size()) && length(m_mesh.points[index] - p) > 0.05f) ++index;
            if (index == int(m_mesh.points.size())) m_mesh.points.push_back(p);
            if (previous >= 0) m_fixedEdges.push_back({previous, index});
            previous = index;
        }
    }

    // Equilateral triangles, kept off the lines so that every fixed edge has an empty circle around it and turns up in
    // the Delaunay result by itself.
    void AddLattice() {
        Vec2 low = m_outline[0], high = m_outline[0];
        for (Vec2 p : m_outline) low = min(low, p), high = max(high, p);
        const float rowHeight = m_spacing * 0.8660254f;
        int row = 0;
        for (float y = low.y + rowHeight * 0.5f; y < high.y; y += rowHeight, ++row) {
            for (float x = low.x + m_spacing * (row % 2 ? 0.5f : 1.0f); x < high.x; x += m_spacing) {
                // A repeatable sideways shift of at most 4 per cent of the spacing loosens the
                // regular grid; equal input gives an equal mesh.
                const Vec2 p{x + 0.01f * m_spacing * float((row * 7 + int(x)) % 5), y};
                if (IsClear(p)) m_mesh.points.push_back(p);
            }
        }
    }

    bool IsClear(Vec2 p) const {
        if (!IsInside(m_outline, p)) return false;
        return std::ranges::none_of(m_fixedEdges, [&](Edge edge) {
            return DistanceToSegment(p, m_mesh.points[edge.first], m_mesh.points[edge.second]) < 0.62f * m_spacing;
        });
    }

    void Connect() {
        m_mesh.triangles.clear();
        for (const Triangle& t : Delaunay(m_mesh.points)) {
            const Vec2 a = m_mesh.points[t[0]], b = m_mesh.points[t[1]], c = m_mesh.points[t[2]];
            // Delaunay also fills hollows such as a neckline; the centroid test removes those
            // triangles, the area test the slivers.
            if (Cross(b - a, c - a) > 1e-3f && IsInside(m_outline, (a + b + c) * (1 / 3.0f))) {
                m_mesh.triangles.push_back(t);
            }
        }
    }

    void EvenOut() {
        std::vector<Vec2> sum(m_mesh.points.size());
        std::vector<float> neighbours(m_mesh.points.size());
        for (const Triangle& t : m_mesh.triangles) {
            for (int e = 0; e < 3; ++e) {
                // Sums are complete before a point moves, so the result doesn't depend on the
                // order of the points.
                sum[t[e]] += m_mesh.points[t[(e + 1) % 3]] + m_mesh.points[t[(e + 2) % 3]];
                neighbours[t[e]] += 2;
            }
        }
        for (size_t i = m_fixedPoints; i < m_mesh.points.size(); ++i) {
            if (neighbours[i] > 0) m_mesh.points[i] = mix(m_mesh.points[i], sum[i] / neighbours[i], 0.5f);
        }
    }

    void CheckLines() const {
        std::set<Edge> edges;
        for (const Triangle& t : m_mesh.triangles) {
            // Neighbouring triangles run along a shared edge in opposite directions, hence the
            // sorted pair.
            for (int e = 0; e < 3; ++e) edges.insert(std::minmax(t[e], t[(e + 1) % 3]));
        }
        for (auto [a, b] : m_fixedEdges) {
            if (!edges.contains(std::minmax(a, b))) {
                throw std::runtime_error("a pattern line was lost between its triangles");
            }
        }
    }

    // Only a reference: the caller's outline must outlive Run, as it does in Triangulate.
    const Polyline& m_outline;
    float m_spacing;
    FlatMesh m_mesh;
    std::vector<Edge> m_fixedEdges;
    int m_fixedPoints = 0;
};

}  // namespace

FlatMesh Triangulate(const Polyline& outline, const std::vector<Polyline>& lines, float spacing) {
    return Filling(outline, lines, spacing).Run();
}

}  // namespace ostrel::content::garments
