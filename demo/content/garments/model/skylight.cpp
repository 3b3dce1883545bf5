// Baked ambient light: the garment is looked at from many sides, and a point is lit by every side that sees it. Plain
// depth pictures do this faster than rays and need no search structure.
#include <limits>

#include "demo/content/garments/model/model.h"

namespace ostrel::content::garments {
namespace {

constexpr int kViews = 160, kSize = 300;

Vec3 ViewDirection(int i) {  // spread evenly over the sphere
    const double y = 1 - 2 * (i + 0.5) / kViews, r = std::sqrt(1 - y * y), angle = i * 2.399963229728653;
    return {float(r) * Cosine(angle), float(y), float(r) * Sine(angle)};
}

class DepthPicture {
public:
    DepthPicture(Vec3 towards, Vec3 middle, float radius)
        : m_z(towards),
          m_x(Normalised(cross(std::abs(towards.y) < 0.9f ? Vec3{0, 1, 0} : Vec3{1, 0, 0}, towards))),
          m_y(cross(towards, m_x)),
          m_middle(middle),
          m_scale(kSize * 0.49f / radius),
          m_depth(size_t(kSize) * kSize, -std::numeric_limits<float>::max()) {}

    Vec3 Project(Vec3 p) const {
        const Vec3 d = p - m_middle;
        return {dot(d, m_x) * m_scale + kSize * 0.5f, dot(d, m_y) * m_scale + kSize * 0.5f, dot(d, m_z)};
    }

    void Draw(Vec3 a, Vec3 b, Vec3 c) {
        const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        if (std::abs(area) < 1e-6f) return;
        const int left = std::max(0, int(std::min({a.x, b.x, c.x}))), top = std::max(0, int(std::min({a.y, b.y, c.y})));
        const int right = std::min(kSize - 1, int(std::max({a.x, b.x, c.x})) + 1);
        const int bottom = std::min(kSize - 1, int(std::max({a.y, b.y, c.y})) + 1);
        for (int y = top; y <= bottom; ++y) {
            for (int x = left; x <= right; ++x) {
                const float px = x + 0.5f, py = y + 0.5f;
                const float u = ((b.x - px) * (c.y - py) - (b.y - py) * (c.x - px)) / area;
                const float v = ((c.x - px) * (a.y - py) - (c.y - py) * (a.x - px)) / area;
                if (u < 0 || v < 0 || u + v > 1) continue;
                float& depth = m_depth[size_t(y) * kSize + x];
                depth = std::max(depth, u * a.z + v * b.z + (1 - u - v) * c.z);
            }
        }
    }

    bool Sees(Vec3 p) const {
        const Vec3 q = Project(p);
        const int x = std::clamp(int(q.x), 0, kSize - 1), y = std::clamp(int(q.y), 0, kSize - 1);
        return q.z > m_depth[size_t(y) * kSize + x] - 5;
    }

private:
    Vec3 m_z, m_x, m_y, m_middle;
    float m_scale;
    std::vector<float> m_depth;
};

// A depth picture's pixels leave a grain that the neighbours average away.
void TakeGrainOut(const Cloth& cloth, std::vector<Vec2>& light) {
    for (int pass = 0; pass < 2; ++pass) {
        std::vector<Vec2> sum(light);
        std::vector<float> weight(light.size(), 1.0f);
        for (const Triangle& t : cloth.triangles) {
            for (int e = 0; e < 3; ++e) {
                auto [a, b] = cloth.Edge(t, e);
                sum[a] += 0.5f * light[b], sum[b] += 0.5f * light[a];
                weight[a] += 0.5f, weight[b] += 0.5f;
            }
        }
        for (size_t i = 0; i < light.size(); ++i) light[i] = sum[i] / weight[i];
    }
}

}  // namespace

std::vector<Vec2> BakeSkyLight(const Cloth& cloth, const std::vector<Vec3>& normals) {
    Vec3 low = cloth.position[0], high = low;
    for (Vec3 p : cloth.position) low = min(low, p), high = max(high, p);
    const size_t count = cloth.position.size();
    std::vector<Vec2> seen(count, Vec2{0, 0}), all(count, Vec2{0, 0});
    std::vector<Vec3> projected(count);
    for (int view = 0; view < kViews; ++view) {
        const Vec3 sky = ViewDirection(view);
        DepthPicture picture(sky, (low + high) * 0.5f, length(high - low) * 0.5f);
        for (size_t i = 0; i < count; ++i) projected[i] = picture.Project(cloth.position[i]);
        for (const Triangle& t : cloth.triangles) {
            picture.Draw(projected[cloth.particle[t[0]]], projected[cloth.particle[t[1]]],
                         projected[cloth.particle[t[2]]]);
        }
        const float brightness = 0.7f + 0.3f * sky.y;
        for (size_t i = 0; i < count; ++i) {
            const float slant = dot(normals[i], sky), light = std::abs(slant) * brightness;
            const int face = slant < 0;
            all[i][face] += light;
            if (picture.Sees(cloth.position[i] + normals[i] * (face ? -4.0f : 4.0f))) seen[i][face] += light;
        }
    }
    std::vector<Vec2> light(count);
    for (size_t i = 0; i < count; ++i) {
        for (int face = 0; face < 2; ++face) light[i][face] = all[i][face] > 0 ? seen[i][face] / all[i][face] : 1;
    }
    TakeGrainOut(cloth, light);
    return light;
}

}  // namespace ostrel::content::garments
