#include "demo/content/garments/paint/textures.h"

namespace ostrel::content::garments {
namespace {

constexpr float kSteepest = 0.8f;  // where cloth doubles over, its finest folds are not to be trusted

struct Weights {
    int corners[3];
    float shares[3];

    template <class Values>
    auto Blend(const Values& values) const {
        return values[corners[0]] * shares[0] + values[corners[1]] * shares[1] + values[corners[2]] * shares[2];
    }
};

// The particles around a point of the sheet.
Weights Around(const Cloth& cloth, int triangle, Vec2 p) {
    const Triangle& t = cloth.triangles[triangle];
    const Vec2 a = cloth.sheet[t[0]], b = cloth.sheet[t[1]], c = cloth.sheet[t[2]];
    const float area = Cross(b - a, c - a), u = Cross(b - p, c - p) / area, v = Cross(c - p, a - p) / area;
    return {{cloth.particle[t[0]], cloth.particle[t[1]], cloth.particle[t[2]]}, {u, v, 1 - u - v}};
}

struct Axes {
    Vec3 right, up;
};

// Where the sheet's axes point on a worn triangle.
Axes AxesOf(const Cloth& cloth, const Triangle& t) {
    const Vec3 e = cloth.At(t[1]) - cloth.At(t[0]), f = cloth.At(t[2]) - cloth.At(t[0]);
    const Vec2 d = cloth.sheet[t[1]] - cloth.sheet[t[0]], g = cloth.sheet[t[2]] - cloth.sheet[t[0]];
    const float turn = Cross(d, g) < 0 ? -1.0f : 1.0f;
    return {(e * g.y - f * d.y) * turn, (f * d.x - e * g.x) * turn};
}

}  // namespace

std::vector<Vec2> FindCreases(const Sheet& sheet, const Cloth& creased) {
    std::vector<Vec2> slopes(sheet.Count(), Vec2{0, 0});
    const Sheet fine(creased, sheet.size);
    const std::vector<Vec3> smooth = ParticleNormals(sheet.cloth), folded = ParticleNormals(creased);
    std::vector<Axes> axes;
    for (const Triangle& t : sheet.cloth.triangles) axes.push_back(AxesOf(sheet.cloth, t));
    for (size_t i = 0; i < slopes.size(); ++i) {
        if (!sheet.HasCloth(i) || !fine.HasCloth(i)) continue;
        const Vec2 p = sheet.Millimetres(i);
        const Vec3 n = Normalised(Around(sheet.cloth, sheet.triangle[i], p).Blend(smooth));
        const Vec3 m = Normalised(Around(creased, fine.triangle[i], p).Blend(folded));
        const Axes& a = axes[sheet.triangle[i]];
        const Vec3 right = Normalised(a.right - n * dot(n, a.right));
        const Vec3 up = Normalised(a.up - n * dot(n, a.up) - right * dot(right, a.up));
        const Vec2 lean = Vec2{dot(m, right), dot(m, up)} / std::max(0.35f, dot(m, n));
        slopes[i] = lean * (1 / std::max(1.0f, length(lean) / kSteepest));
    }
    return slopes;
}

}  // namespace ostrel::content::garments
