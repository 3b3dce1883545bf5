// The invisible mannequin: a smooth body as a grid of signed distances.
#pragma once
#include "demo/content/garments/pattern/figure.h"

namespace ostrel::content::garments {

class Body {
public:
    using Distance = std::function<float(Vec3)>;
    Body(const Distance& distance, Vec3 low, Vec3 high, float cell);

    // How far `p` lies outside the skin, and the way out. Outside the grid everything is far away.
    float DistanceAt(Vec3 p, Vec3& wayOut) const;

private:
    float At(int x, int y, int z) const { return m_values[(size_t(z) * m_ny + y) * m_nx + x]; }

    Vec3 m_low;
    float m_cell;
    int m_nx, m_ny, m_nz;
    std::vector<float> m_values;
};

// The bodies that garments of the range are draped over; each is made once, when it is first asked for. Any thread may
// ask.
class FittingRoom {
public:
    explicit FittingRoom(float coarseness);
    ~FittingRoom();
    // A relaxed body lets its arms sink a little: that puts the folds where a wearer has them.
    const Body& BodyFor(Kind, Figure, bool relaxed);

private:
    struct Slot;
    float m_coarseness;
    std::vector<Slot> m_slots;
};

}  // namespace ostrel::content::garments
