#include "demo/content/garments/cloth/body.h"

#include <mutex>

namespace ostrel::content::garments {

Body::Body(const Distance& distance, Vec3 low, Vec3 high, float cell)
    : m_low(low),
      m_cell(cell),
      m_nx(int((high.x - low.x) / cell) + 2),
      m_ny(int((high.y - low.y) / cell) + 2),
      m_nz(int((high.z - low.z) / cell) + 2) {
    m_values.reserve(size_t(m_nx) * m_ny * m_nz);
    for (int z = 0; z < m_nz; ++z) {
        for (int y = 0; y < m_ny; ++y) {
            for (int x = 0; x < m_nx; ++x) m_values.push_back(distance(low + Vec3(x, y, z) * cell));
        }
    }
}

float Body::DistanceAt(Vec3 p, Vec3& wayOut) const {
    const Vec3 g = (p - m_low) * (1 / m_cell);
    const bool within = g.x >= 0 && g.y >= 0 && g.z >= 0 && g.x < m_nx - 1 && g.y < m_ny - 1 && g.z < m_nz - 1;
    if (!within) return 1e3f;
    const int x = int(g.x), y = int(g.y), z = int(g.z);
    const float fx = g.x - x, fy = g.y - y, fz = g.z - z;
    const float c000 = At(x, y, z), c100 = At(x + 1, y, z), c010 = At(x, y + 1, z), c110 = At(x + 1, y + 1, z);
    const float c001 = At(x, y, z + 1), c101 = At(x + 1, y, z + 1), c011 = At(x, y + 1, z + 1);
    const float c111 = At(x + 1, y + 1, z + 1);
    const float c00 = mix(c000, c100, fx), c10 = mix(c010, c110, fx), c01 = mix(c001, c101, fx);
    const float c11 = mix(c011, c111, fx), c0 = mix(c00, c10, fy), c1 = mix(c01, c11, fy);
    const float alongX = mix(mix(c100 - c000, c110 - c010, fy), mix(c101 - c001, c111 - c011, fy), fz);
    wayOut = Normalised({alongX, mix(c10 - c00, c11 - c01, fz), c1 - c0});
    return mix(c0, c1, fz);
}

struct FittingRoom::Slot {
    std::once_flag once;
    std::unique_ptr<Body> body;
};

FittingRoom::FittingRoom(float coarseness) : m_coarseness(coarseness), m_slots(12) {}
FittingRoom::~FittingRoom() = default;

const Body& FittingRoom::BodyFor(Kind kind, Figure figure, bool relaxed) {
    relaxed = relaxed && kind == Kind::Shirt;  // only arms move
    if (kind == Kind::Socks) figure = Figure::Male;
    Slot& slot = m_slots[size_t(kind) * 4 + size_t(figure) * 2 + relaxed];
    std::call_once(slot.once, [&] {
        Mannequin mannequin{figure};
        if (relaxed) mannequin.armAngle = kRelaxedArms;
        const float cell = (kind == Kind::Socks ? 4.0f : 7.0f) * m_coarseness;
        if (kind == Kind::Shirt) {
            auto torso = [=](Vec3 p) { return TorsoDistance(p, mannequin); };
            slot.body = std::make_unique<Body>(torso, Vec3{-640, 760, -260}, Vec3{640, 1660, 260}, cell);
        } else if (kind == Kind::Shorts) {
            auto legs = [=](Vec3 p) { return LegsDistance(p, mannequin); };
            slot.body = std::make_unique<Body>(legs, Vec3{-330, 380, -260}, Vec3{330, 1180, 260}, cell);
        } else {
            slot.body = std::make_unique<Body>(FootDistance, Vec3{-90, -20, -110}, Vec3{90, 520, 230}, cell);
        }
    });
    return *slot.body;
}

}  // namespace ostrel::content::garments
