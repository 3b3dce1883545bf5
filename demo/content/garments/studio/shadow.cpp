#include "demo/content/garments/studio/camera.h"
#include "demo/content/garments/studio/raster.h"

namespace ostrel::content::garments {
namespace {

constexpr int kSize = 1400;
constexpr float kReach = 2100;  // millimetres across

}  // namespace

Shadow::Shadow(const std::vector<Dressed>& garments, Vec3 towardsLight, Vec3 middle)
    : m_camera(towardsLight, middle, kReach, kSize, kSize, 0), m_depth(size_t(kSize) * kSize, -1e9f) {
    for (const Dressed& garment : garments) {
        for (const Part& part : *garment.parts) {
            for (const Triangle& t : part.triangles) {
                const Vec3 a = m_camera.Project(part.positions[t[0]]), b = m_camera.Project(part.positions[t[1]]);
                const Vec3 c = m_camera.Project(part.positions[t[2]]);
                VisitPixels(a, b, c, kSize, kSize, [&](int x, int y, Vec3 weights) {
                    float& depth = m_depth[size_t(y) * kSize + x];
                    depth = std::max(depth, dot(weights, Vec3{a.z, b.z, c.z}));
                });
            }
        }
    }
}

float Shadow::Light(Vec3 point, uint32_t grain) const {
    constexpr int taps = 16;
    const Vec3 at = m_camera.Project(point);
    const float spin = float(grain * 2654435761u >> 8) * (2 * kPi / 16777216.0f);
    int lit = 0;
    for (int i = 0; i < taps; ++i) {
        const float r = std::sqrt((i + 0.5f) / taps) * 0.009f * kSize, angle = i * 2.39996f + spin;
        const int x = std::clamp(int(at.x + r * std::cos(angle)), 0, kSize - 1);
        const int y = std::clamp(int(at.y + r * std::sin(angle)), 0, kSize - 1);
        lit += at.z > m_depth[size_t(y) * kSize + x] - 17;
    }
    return float(lit) / taps;
}

}  // namespace ostrel::content::garments
