#include "demo/content/garments/cloth/cloth.h"

namespace ostrel::content::garments {
namespace {

// Outlines and design lines are curves that the first triangles only hint at; a midpoint on the curve through four
// neighbours brings them back.
class Curves {
public:
    explicit Curves(const Cloth& cloth) : m_cloth(cloth) {
        struct Use {
            int count = 0, area = 0;
            bool isLine = false;
        };
        std::map<std::pair<int, int>, Use> uses;
        for (size_t f = 0; f < cloth.triangles.size(); ++f) {
            for (int e = 0; e < 3; ++e) {
                Use& use = uses[std::minmax(cloth.triangles[f][e], cloth.triangles[f][(e + 1) % 3])];
                use.isLine = use.count++ == 0 || use.area != cloth.area[f];
                if (use.count == 1) use.area = cloth.area[f];
            }
        }
        for (const auto& [edge, use] : uses) {
            if (!use.isLine) continue;
            m_next[edge.first].push_back(edge.second);
            m_next[edge.second].push_back(edge.first);
        }
    }

    Vec2 Middle(int a, int b) const {
        const Vec2 p = m_cloth.sheet[a], q = m_cloth.sheet[b];
        auto from = m_next.find(a);
        if (from == m_next.end() || std::ranges::find(from->second, b) == from->second.end()) return mix(p, q, 0.5f);
        Vec2 before{0, 0}, after{0, 0};
        const bool left = Beyond(b, a, before), right = Beyond(a, b, after);
        if (left && right) return (p + q) * (9 / 16.0f) - (before + after) * (1 / 16.0f);
        if (left) return q * (3 / 8.0f) + p * (6 / 8.0f) - before * (1 / 8.0f);
        if (right) return p * (3 / 8.0f) + q * (6 / 8.0f) - after * (1 / 8.0f);
        return mix(p, q, 0.5f);
    }

private:
    // The point that follows `b` when the line comes from `a` and has no corner there.
    bool Beyond(int a, int b, Vec2& point) const {
        const Vec2 d = m_cloth.sheet[b] - m_cloth.sheet[a];
        for (int c : m_next.at(b)) {
            const Vec2 e = m_cloth.sheet[c] - m_cloth.sheet[b];
            if (c == a || dot(d, e) <= 0.85f * length(d) * length(e)) continue;
            point = m_cloth.sheet[c];
            return true;
        }
        return false;
    }

    const Cloth& m_cloth;
    std::map<int, std::vector<int>> m_next;
};

// Hands out the corner, and the particle below it, in the middle of each edge.
class Middles {
public:
    Middles(const Cloth& coarse, Cloth& fine) : m_coarse(coarse), m_fine(fine), m_curves(coarse) {}

    int Corner(int a, int b) {
        auto [corner, isNew] = m_corners.try_emplace(std::minmax(a, b), int(m_fine.sheet.size()));
        if (isNew) {
            m_fine.sheet.push_back(m_curves.Middle(a, b));
            m_fine.particle.push_back(Particle(m_coarse.particle[a], m_coarse.particle[b]));
        }
        return corner->second;
    }

private:
    int Particle(int a, int b) {
        auto [particle, isNew] = m_particles.try_emplace(std::minmax(a, b), int(m_fine.position.size()));
        if (isNew) {
            m_fine.position.push_back(mix(m_coarse.position[a], m_coarse.position[b], 0.5f));
            m_fine.stiffness.push_back(0.5f * (m_coarse.stiffness[a] + m_coarse.stiffness[b]));
            m_fine.held.push_back(m_coarse.held[a] && m_coarse.held[b]);
        }
        return particle->second;
    }

    const Cloth& m_coarse;
    Cloth& m_fine;
    const Curves m_curves;
    std::map<std::pair<int, int>, int> m_corners, m_particles;
};

}  // namespace

Cloth Refine(const Cloth& coarse) {
    Cloth fine = coarse;
    fine.triangles.clear(), fine.area.clear(), fine.piece.clear();
    Middles middles(coarse, fine);
    for (size_t i = 0; i < coarse.triangles.size(); ++i) {
        auto [a, b, c] = coarse.triangles[i];
        const int ab = middles.Corner(a, b), bc = middles.Corner(b, c), ca = middles.Corner(c, a);
        for (Triangle t : {Triangle{a, ab, ca}, {ab, b, bc}, {ca, bc, c}, {ab, bc, ca}}) {
            fine.triangles.push_back(t);
            fine.area.push_back(coarse.area[i]);
            fine.piece.push_back(coarse.piece[i]);
        }
    }
    return fine;
}

}  // namespace ostrel::content::garments
