// Small things sewn onto worn cloth.
#include "demo/content/garments/model/model.h"

namespace ostrel::content::garments {
namespace {

// The cloth under a point of the sheet, or the nearest cloth for points a hair outside of a piece.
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

std::vector<Corner> FollowPath(const WornCloth& worn, const Trim& trim) {
    std::vector<Corner> marks;
    for (Vec2 p : trim.on) marks.push_back(Locate(worn, p));
    if (!trim.isCord) return marks;
    // Finer than its marks, which may lie on different pieces of the sheet.
    constexpr int steps = 28;
    std::vector<Corner> path;
    for (int i = 0; i <= steps; ++i) {
        const float at = float(i) / steps * float(marks.size() - 1);
        const size_t k = std::min(size_t(at), marks.size() - 2);
        const Corner &a = marks[k], &b = marks[k + 1];
        const float t = at - float(k);
        const Vec3 n = Normalised(mix(a.normal, b.normal, t));
        path.push_back(
            {mix(a.position, b.position, t) + n * (trim.height + 1.2f), n, {0, 0}, mix(a.light, b.light, t)});
    }
    return path;
}

void Smooth(std::vector<Corner>& path, int passes) {
    for (int pass = 0; pass < passes; ++pass) {
        for (size_t i = 1; i + 1 < path.size(); ++i) {
            path[i].position = path[i].position * 0.5f + (path[i - 1].position + path[i + 1].position) * 0.25f;
        }
    }
}

}  // namespace

void AddLayer(const WornCloth& worn, const Layer& layer, PartBuilder& builder) {
    const int first = int(builder.part.positions.size()), columns = layer.columns, rows = int(layer.lift.size());
    const bool isInside = layer.lift.back() < 0;
    std::vector<Vec3> points;
    std::vector<Corner> below;
    for (int i = 0; i < rows * columns; ++i) {
        below.push_back(Locate(worn, layer.on[i]));
        points.push_back(below[i].position + below[i].normal * layer.lift[i / columns]);
    }
    for (int i = 0; i < rows * columns; ++i) {
        const int row = i / columns, column = i % columns;
        auto at = [&](int r, int c) {
            return points[std::clamp(r, 0, rows - 1) * columns + std::clamp(c, 0, columns - 1)];
        };
        Vec3 normal = cross(at(row + 1, column) - at(row - 1, column), at(row, column + 1) - at(row, column - 1));
        if (dot(normal, below[i].normal) * (isInside ? -1 : 1) < 0) normal = -normal;
        const float light = isInside ? below[i].light.y : std::max(0.9f, below[i].light.x);
        builder.Add({points[i], Normalised(normal), layer.place[i], {light, isInside ? light : 0.6f}});
    }
    for (int i = 0; i < (rows - 1) * columns; ++i) {
        if (i % columns == columns - 1) continue;
        const int a = first + i, b = a + 1, c = a + columns, d = c + 1;
        // Whichever way the grid runs, its triangles look where its normals do.
        const Part& part = builder.part;
        const Vec3 face = cross(part.positions[c] - part.positions[a], part.positions[b] - part.positions[a]);
        if (dot(face, part.normals[a] + part.normals[d]) > 0) {
            builder.AddQuad(a, b, c, d);
        } else {
            builder.AddQuad(b, a, d, c);
        }
    }
}

void AddTrim(const WornCloth& worn, const Trim& trim, PartBuilder& builder) {
    std::vector<Corner> path = FollowPath(worn, trim);
    Smooth(path, trim.isCord ? 6 : 2);
    const int first = int(builder.part.positions.size()), last = int(path.size()) - 1, sides = trim.isCord ? 8 : 6;
    float walked = 0;
    for (int i = 0; i <= last; ++i) {
        const Vec3 along = Normalised(path[std::min(last, i + 1)].position - path[std::max(0, i - 1)].position);
        const Vec3 up = Normalised(path[i].normal - along * dot(path[i].normal, along)), across = cross(along, up);
        if (i > 0) walked += length(path[i].position - path[i - 1].position);
        float size = 1;
        if (trim.isCord && i > last - 5) size = i == last ? 0.05f : 1.2f;  // the hard end that threads it
        for (int side = 0; side <= sides; ++side) {
            // A cord is round; a piping is half an oval on the cloth.
            const float angle = trim.isCord ? 2 * kPi * side / sides : kPi * (float(side) / sides - 0.5f);
            const float x = Sine(angle), y = Cosine(angle);
            const Vec3 at = path[i].position + (across * (x * trim.width * 0.5f) + up * (y * trim.height)) * size;
            const float shade = trim.isCord ? 0.75f + 0.25f * y : 0.86f + 0.14f * y;
            builder.Add({at,
                         Normalised(across * (x * trim.height) + up * (y * trim.width * 0.5f)),
                         trim.place + Vec2{side * 2.0f, walked},
                         {path[i].light.x * shade, 1}});
        }
    }
    for (int i = 0; i < last; ++i) {
        for (int side = 0; side < sides; ++side) {
            const int a = first + i * (sides + 1) + side, below = a + sides + 1;
            builder.AddQuad(a, below, a + 1, below + 1);
        }
    }
}

}  // namespace ostrel::content::garments
