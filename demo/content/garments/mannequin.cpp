#include "demo/content/garments/pattern/figure.h"
#include "demo/content/garments/workshop.h"

namespace ostrel::content::garments {
namespace {

// Surface nets: one point in every cell that the skin crosses, one square over every edge that it cuts.
class Skin {
public:
    Skin(Figure figure, float cell) : m_mannequin{figure, kRelaxedArms}, m_cell(cell) {
        const Vec3 size = (kHigh - kLow) / cell;
        m_count = {int(size.x) + 2, int(size.y) + 2, int(size.z) + 2};
        for (int z = 0; z < m_count.z; ++z) {
            for (int y = 0; y < m_count.y; ++y) {
                for (int x = 0; x < m_count.x; ++x) m_distance.push_back(DistanceAt(PointAt({x, y, z})));
            }
        }
        m_point.assign(m_distance.size(), -1);
        ForEachCell([&](glm::ivec3 at) { AddPoint(at); });
        ForEachCell([&](glm::ivec3 at) { AddSquares(at); });
    }

    Part Take() { return std::move(m_part); }

private:
    static constexpr float kRoom = 5;  // below the cloth that it wears
    static constexpr Vec3 kLow{-470, -50, -190}, kHigh{470, 1690, 240};

    template <class Visit>
    void ForEachCell(Visit visit) {
        for (int z = 1; z + 1 < m_count.z; ++z) {
            for (int y = 1; y + 1 < m_count.y; ++y) {
                for (int x = 1; x + 1 < m_count.x; ++x) visit(glm::ivec3{x, y, z});
            }
        }
    }
    size_t Index(glm::ivec3 at) const { return (size_t(at.z) * m_count.y + at.y) * m_count.x + at.x; }
    Vec3 PointAt(glm::ivec3 at) const { return kLow + Vec3(at) * m_cell; }
    float DistanceAt(Vec3 p) const { return FigureDistance(p, m_mannequin) + kRoom; }

    void AddPoint(glm::ivec3 at) {
        Vec3 sum{0, 0, 0};
        float crossings = 0;
        for (int axis = 0; axis < 3; ++axis) {
            glm::ivec3 step{0, 0, 0};
            step[axis] = 1;
            for (int side = 0; side < 4; ++side) {
                glm::ivec3 from = at;
                from[(axis + 1) % 3] += side & 1;
                from[(axis + 2) % 3] += side >> 1;
                const float a = m_distance[Index(from)], b = m_distance[Index(from + step)];
                if ((a < 0) == (b < 0)) continue;
                sum += mix(PointAt(from), PointAt(from + step), a / (a - b));
                ++crossings;
            }
        }
        if (crossings == 0) return;
        const Vec3 p = sum / crossings;
        auto slope = [&](Vec3 d) { return DistanceAt(p + d) - DistanceAt(p - d); };
        m_point[Index(at)] = int(m_part.positions.size());
        m_part.positions.push_back(p);
        m_part.normals.push_back(Normalised({slope({2, 0, 0}), slope({0, 2, 0}), slope({0, 0, 2})}));
        m_part.coordinates.push_back({0.5f, 0.5f});
        m_part.light.push_back({1, 1});
    }

    void AddSquares(glm::ivec3 at) {
        for (int axis = 0; axis < 3; ++axis) {
            glm::ivec3 step{0, 0, 0}, u{0, 0, 0}, v{0, 0, 0};
            step[axis] = u[(axis + 1) % 3] = v[(axis + 2) % 3] = 1;
            const bool inside = m_distance[Index(at)] < 0;
            if (inside == (m_distance[Index(at + step)] < 0)) continue;
            const int a = m_point[Index(at - u - v)], b = m_point[Index(at - v)], c = m_point[Index(at)];
            const int d = m_point[Index(at - u)];
            if (std::min({a, b, c, d}) < 0) continue;
            m_part.triangles.push_back(inside ? Triangle{a, b, c} : Triangle{a, c, b});
            m_part.triangles.push_back(inside ? Triangle{a, c, d} : Triangle{a, d, c});
        }
    }

    Mannequin m_mannequin;
    float m_cell;
    glm::ivec3 m_count{0, 0, 0};
    std::vector<float> m_distance;
    std::vector<int> m_point;
    Part m_part;
};

// A quarter of the triangles, spent where the skin curves most.
Part Lighten(const Part& fine) {
    engine::Model model;
    FillFiller(model, {fine});
    const std::vector<uint32_t>& indices = model.nodes[0].mesh->LightTriangles().indices;
    PartBuilder builder(0, 1);
    std::vector<int> kept(fine.positions.size(), -1);
    auto keep = [&](uint32_t i) {
        if (kept[i] < 0) kept[i] = builder.Add({fine.positions[i], fine.normals[i], fine.coordinates[i]});
        return kept[i];
    };
    for (size_t i = 0; i < indices.size(); i += 3) {
        builder.part.triangles.push_back({keep(indices[i]), keep(indices[i + 1]), keep(indices[i + 2])});
    }
    return std::move(builder.part);
}

}  // namespace

Part SculptMannequin(Figure figure, float cell) {
    return Lighten(Skin(figure, cell).Take());
}

}  // namespace ostrel::content::garments
