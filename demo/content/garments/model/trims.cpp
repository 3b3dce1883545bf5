// Small things sewn onto worn cloth.
#include "demo/content/garments/model/model.h"

namespace ostrel::content::garments {
namespace {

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
        const float lift = mix(-trim.height, trim.height + 1.2f, SmoothStep(0, 2, float(i)));  // out of its eyelet
        path.push_back({mix(a.position, b.position, t) + n * lift, n, {0, 0}, mix(a.light, b.light, t)});
    }
    return path;
}

}  // namespace

void AddLayer(const WornCloth& worn, const Layer& layer, PartBuilder& builder) {
    const bool isInside = layer.lift.back() < 0;
    std::vector<Corner> corners;
    for (size_t i = 0; i < layer.on.size(); ++i) {
        const size_t row = i / layer.columns;
        const Corner below = Locate(worn, layer.on[i]);
        const float light = below.light[isInside] * (layer.shade.empty() ? 1 : layer.shade[row]);
        corners.push_back({below.position + below.normal * layer.lift[row], isInside ? -below.normal : below.normal,
                           layer.place[i], Vec2(light)});
    }
    AddGrid(std::move(corners), layer.columns, builder);
}

void AddTrim(const WornCloth& worn, const Trim& trim, PartBuilder& builder) {
    std::vector<Corner> path = FollowPath(worn, trim);
    Smooth(path, trim.isCord ? 3 : 2);
    const int first = int(builder.part.positions.size()), last = int(path.size()) - 1, sides = trim.isCord ? 8 : 6;
    float walked = 0;
    for (int i = 0; i <= last; ++i) {
        const Vec3 along = Normalised(path[std::min(last, i + 1)].position - path[std::max(0, i - 1)].position);
        const Vec3 up = Normalised(path[i].normal - along * dot(path[i].normal, along)), across = cross(along, up);
        if (i > 0) walked += length(path[i].position - path[i - 1].position);
        float size = 1;
        if (trim.isCord && i > last - 5) size = i == last ? 0.05f : 0.72f;  // the hard end that threads it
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
