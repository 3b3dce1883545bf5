#include "demo/content/garments/cloth/drape.h"

namespace ostrel::content::garments {
namespace {

constexpr float kJersey = 4e6f;  // mm⁴/s²: a light polyester knit at the default gravity

struct Thread {
    int a, b;
    float rest, softness;
};

// A pair of triangles about their common edge. The weighted sum of its four points is zero when they lie flat, so that
// one linear constraint resists every fold and cannot blow up.
struct Hinge {
    std::array<int, 4> points;
    std::array<float, 4> weights;
    float softness;
};

// What the solver has to keep of the pattern.
struct Weave {
    std::vector<Thread> threads;
    std::vector<Hinge> hinges;
};

class Loom {
public:
    explicit Loom(const Cloth& cloth) : m_cloth(cloth) {
        for (size_t f = 0; f < cloth.triangles.size(); ++f) {
            const Triangle& t = cloth.triangles[f];
            for (int e = 0; e < 3; ++e) {
                Edge& edge = m_edges[cloth.Edge(t, e)];
                const Vec2 d = cloth.sheet[t[e]] - cloth.sheet[t[(e + 1) % 3]];
                edge.restSum += length(d * cloth.frames[cloth.piece[f]].elastic);
                if (edge.uses < 2) edge.opposite[edge.uses] = cloth.particle[t[(e + 2) % 3]];
                ++edge.uses;
            }
        }
    }

    Weave Run(float bending, float ease) const {
        Weave weave;
        for (const auto& [ends, edge] : m_edges) {
            weave.threads.push_back({ends.first, ends.second, edge.restSum / edge.uses * ease, 2e-8f});
            if (edge.uses == 2) weave.hinges.push_back(HingeAt(ends.first, ends.second, edge, bending));
        }
        return weave;
    }

private:
    struct Edge {
        float restSum = 0;
        int uses = 0;
        std::array<int, 2> opposite{-1, -1};
    };

    float Rest(int a, int b) const {
        const Edge& edge = m_edges.at(std::minmax(a, b));
        return edge.restSum / edge.uses;
    }

    Hinge HingeAt(int a, int b, const Edge& edge, float bending) const {
        // Cotangents of the two triangles at the ends of the edge, from rest lengths alone.
        const float e = Rest(a, b);
        float areas = 0, atA[2], atB[2];
        for (int side = 0; side < 2; ++side) {
            const float toA = Rest(a, edge.opposite[side]), toB = Rest(b, edge.opposite[side]);
            const float s = (e + toA + toB) / 2;
            const float area = std::sqrt(std::max(1e-3f, s * (s - e) * (s - toA) * (s - toB)));
            atA[side] = (e * e + toA * toA - toB * toB) / (4 * area);
            atB[side] = (e * e + toB * toB - toA * toA) / (4 * area);
            areas += area;
        }
        const float stiffness = 0.5f * (m_cloth.stiffness[a] + m_cloth.stiffness[b]) * bending;
        // Bending stiffness over weight; a thread's mass grows with the area that it stands for.
        const float softness = areas * areas / (3 * kJersey * stiffness);
        return {{a, b, edge.opposite[0], edge.opposite[1]},
                {atB[0] + atB[1], atA[0] + atA[1], -(atA[0] + atB[0]), -(atA[1] + atB[1])},
                softness};
    }

    const Cloth& m_cloth;
    std::map<std::pair<int, int>, Edge> m_edges;
};

// Pairs of points that may touch during the next frame. Neighbours in the weave lie further apart than folds may come,
// so that they need no exception.
std::vector<std::pair<int, int>> FindClosePairs(const std::vector<Vec3>& points, float reach) {
    auto cellOf = [&](float v) { return int64_t((v + 4000) / reach); };
    auto key = [](int64_t x, int64_t y, int64_t z) { return (x * 4096 + y) * 4096 + z; };
    std::unordered_map<int64_t, std::vector<int>> cells;
    cells.reserve(points.size() * 2);
    std::vector<std::pair<int, int>> pairs;
    for (int i = 0; i < int(points.size()); ++i) {
        const Vec3 p = points[i];
        const int64_t x = cellOf(p.x), y = cellOf(p.y), z = cellOf(p.z);
        for (int n = 0; n < 27; ++n) {
            auto found = cells.find(key(x + n / 9 - 1, y + n / 3 % 3 - 1, z + n % 3 - 1));
            if (found == cells.end()) continue;
            for (int j : found->second) {
                if (length(p - points[j]) < reach) pairs.push_back({j, i});
            }
        }
        cells[key(x, y, z)].push_back(i);
    }
    return pairs;
}

class Solver {
public:
    Solver(Cloth& cloth, const Body& body, const DrapeOptions& options)
        : m_cloth(cloth),
          m_points(cloth.position),
          m_body(body),
          m_options(options),
          m_weave(Loom(cloth).Run(options.bending, options.ease)),
          m_start(m_points),
          m_before(m_points),
          m_speed(m_points.size(), Vec3{0, 0, 0}) {}

    void Run() {
        constexpr int parts = 12;
        const int frames = std::max(1, int(m_options.seconds * 60));
        for (int frame = 0; frame < frames; ++frame) {
            if (m_options.pressure > 0) m_normals = ParticleNormals(m_cloth);
            if (m_options.selfDistance > 0) m_close = FindClosePairs(m_points, m_options.selfDistance * 1.6f);
            for (int part = 0; part < parts; ++part) Step(1.0f / (60 * parts));
        }
    }

private:
    void Step(float dt) {
        Move(dt);
        for (const Thread& thread : m_weave.threads) Pull(thread, dt);
        for (const Hinge& hinge : m_weave.hinges) Flatten(hinge, dt);
        for (auto [a, b] : m_close) KeepApart(a, b);
        for (size_t i = 0; i < m_points.size(); ++i) {
            Collide(i);
            if (m_cloth.held[i]) m_points[i].y = m_before[i].y;
            if (m_options.leash > 0) HoldBack(i);
            m_speed[i] = (m_points[i] - m_before[i]) * (1 / dt);
        }
        // Inner friction of the knit: without it the solver's own noise shakes the cloth into a crumple.
        for (const Thread& thread : m_weave.threads) {
            const Vec3 drift = (m_speed[thread.b] - m_speed[thread.a]) * 0.08f;
            m_speed[thread.a] += drift;
            m_speed[thread.b] -= drift;
        }
    }

    void Move(float dt) {
        const float keep = 1 - std::min(0.9f, m_options.damping * dt);
        for (size_t i = 0; i < m_points.size(); ++i) {
            Vec3& speed = m_speed[i];
            m_before[i] = m_points[i];
            speed.y -= m_options.gravity * dt;
            if (m_options.pressure > 0) speed += m_normals[i] * (m_options.pressure * dt);
            speed *= keep;
            // Cloth that starts far from its place must not shoot through the body.
            const float fast = length(speed);
            if (fast > 2500) speed *= 2500 / fast;
            m_points[i] += speed * dt;
        }
    }

    void Pull(const Thread& thread, float dt) {
        const Vec3 d = m_points[thread.b] - m_points[thread.a];
        const float stretched = length(d);
        if (stretched < 1e-6f) return;
        const Vec3 move = d * ((stretched - thread.rest) / (stretched * (2 + thread.softness / (dt * dt))));
        m_points[thread.a] += move;
        m_points[thread.b] -= move;
    }

    void Flatten(const Hinge& hinge, float dt) {
        Vec3 bend{0, 0, 0};
        float weight = 0;
        for (int i = 0; i < 4; ++i) {
            bend += m_points[hinge.points[i]] * hinge.weights[i];
            weight += hinge.weights[i] * hinge.weights[i];
        }
        const Vec3 move = bend * (-1 / (weight + hinge.softness / (dt * dt)));
        for (int i = 0; i < 4; ++i) m_points[hinge.points[i]] += move * hinge.weights[i];
    }

    void Collide(size_t i) {
        Vec3 out{0, 0, 0};
        const float inside = m_options.skin - m_body.DistanceAt(m_points[i], out);
        if (inside <= 0) return;
        m_points[i] += out * inside;
        Vec3 slide = m_points[i] - m_before[i];
        slide -= out * dot(slide, out);
        const float slid = length(slide);
        if (slid > 1e-6f) m_points[i] -= slide * std::min(1.0f, m_options.friction * inside / slid);
    }

    void HoldBack(size_t i) {
        const Vec3 strayed = m_points[i] - m_start[i];
        const float far = length(strayed);
        if (far > m_options.leash) m_points[i] = m_start[i] + strayed * (m_options.leash / far);
    }

    void KeepApart(int a, int b) {
        const Vec3 d = m_points[b] - m_points[a];
        const float apart = length(d);
        if (apart >= m_options.selfDistance || apart < 1e-6f) return;
        const Vec3 move = d * (0.5f * (m_options.selfDistance - apart) / apart);
        m_points[a] -= move;
        m_points[b] += move;
    }

    Cloth& m_cloth;
    std::vector<Vec3>& m_points;
    const Body& m_body;
    const DrapeOptions& m_options;
    const Weave m_weave;
    const std::vector<Vec3> m_start;
    std::vector<Vec3> m_before, m_speed, m_normals;
    std::vector<std::pair<int, int>> m_close;
};

}  // namespace

void Drape(Cloth& cloth, const Body& body, const DrapeOptions& options) {
    Solver(cloth, body, options).Run();
}

}  // namespace ostrel::content::garments
