// What all things that are sewn onto worn cloth need.
#include "demo/content/garments/model/model.h"

namespace ostrel::content::garments {

Corner Locate(const WornCloth& worn, Vec2 p) {
    const Cloth& cloth = worn.cloth;
    float best = -1e9f;
    Corner corner;
    for (const Triangle& t : cloth.triangles) {
        const Vec2 a = cloth.sheet[t[0]], b = cloth.sheet[t[1]], c = cloth.sheet[t[2]];
        if (std::abs(a.x - p.x) > 60 || std::abs(a.y - p.y) > 60) continue;
        const float area = Cross(b - a, c - a);
        const float u = Cross(b - p, c - p) / area, v = Cross(c - p, a - p) / area, w = 1 - u - v;
        const float inside = std::min({u, v, w});
        if (inside <= best) continue;
        best = inside;
        auto blend = [&](const auto& values) {
            return values[cloth.particle[t[0]]] * u + values[cloth.particle[t[1]]] * v +
                   values[cloth.particle[t[2]]] * w;
        };
        corner = {blend(cloth.position), Normalised(blend(worn.normals)), p, blend(worn.light)};
    }
    return corner;
}

void Smooth(std::vector<Corner>& path, int passes) {
    for (int pass = 0; pass < passes; ++pass) {
        for (size_t i = 1; i + 1 < path.size(); ++i) {
            path[i].position = path[i].position * 0.5f + (path[i - 1].position + path[i + 1].position) * 0.25f;
            path[i].normal = Normalised(path[i].normal * 2.0f + path[i - 1].normal + path[i + 1].normal);
        }
    }
}

void AddGrid(std::vector<Corner> corners, int columns, PartBuilder& builder) {
    const int first = int(builder.part.positions.size()), count = int(corners.size()), rows = count / columns;
    auto at = [&](int row, int column) {
        return corners[std::clamp(row, 0, rows - 1) * columns + std::clamp(column, 0, columns - 1)].position;
    };
    std::vector<Vec3> across;
    float agreement = 0;
    for (int i = 0; i < count; ++i) {
        const int row = i / columns, column = i % columns;
        across.push_back(cross(at(row + 1, column) - at(row - 1, column), at(row, column + 1) - at(row, column - 1)));
        agreement += dot(across[i], corners[i].normal);
    }
    for (int i = 0; i < count; ++i) {
        // Where a row shrinks to a point, the given normal is all there is.
        corners[i].normal = Normalised((agreement < 0 ? -across[i] : across[i]) + corners[i].normal * 0.5f);
        builder.Add(corners[i]);
    }
    for (int i = 0; i < count - columns; ++i) {
        if (i % columns == columns - 1) continue;
        const int a = first + i, b = a + 1, c = a + columns, d = c + 1;
        agreement < 0 ? builder.AddQuad(b, a, d, c) : builder.AddQuad(a, b, c, d);
    }
}

}  // namespace ostrel::content::garments
