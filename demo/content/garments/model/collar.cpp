// A folded collar is stiffer than anything that the drape can do: it is shaped on the worn shirt.
#include "demo/content/garments/model/model.h"

namespace ostrel::content::garments {
namespace {

constexpr Vec3 kUp{0, 1, 0};
constexpr float kFold = 2.6f;  // radius
constexpr float kHover = 5;    // of the edge above the shirt

// Across the collar: up the inside of the stand, over the fold, down the fall and around its edge.
std::vector<Corner> Profile(const Corner& foot, const Corner& edge, float height) {
    const Vec3 out = Normalised({foot.position.x, 0, foot.position.z});
    const Vec3 rise = Normalised(kUp - out * 0.12f), fold = foot.position + rise * height + out * (kFold - 1);
    const Vec3 from = fold + out * kFold + rise * 0.8f, to = edge.position + edge.normal * kHover;
    const Vec3 down = Normalised(to - from), face = Normalised(out + edge.normal - down * dot(out + edge.normal, down));
    auto fall = [&](float t) { return mix(from, to, t) + face * (9 * t * (1 - t)); };
    const std::pair<Vec3, float> points[] = {
        {foot.position - out * 1.5f - rise * 2.0f, 0.55f},
        {fold - out * kFold, 0.8f},
        {fold + rise * kFold, 1},
        {from, 1},
        {fall(0.2f), 1},
        {fall(0.5f), 1},
        {fall(0.8f), 1},
        {fall(0.97f), 0.97f},
        {to + down * 0.6f - face * 1.4f, 0.6f},
        {to - down * 3.0f - face * 3.0f, 0.3f},
    };
    std::vector<Corner> profile;
    float walked = 0;
    for (const auto& [position, light] : points) {
        if (!profile.empty()) walked += length(position - profile.back().position);
        profile.push_back({position, face, {0, -walked}, {light, 0.35f}});
    }
    return profile;
}

// The collar keeps the sky from the cloth below and beside it.
void Shade(WornCloth& worn, const std::vector<Corner>& collar) {
    for (size_t i = 0; i < worn.light.size(); ++i) {
        float nearest = 1e3f;
        for (const Corner& corner : collar)
            nearest = std::min(nearest, length(corner.position - worn.cloth.position[i]));
        worn.light[i].x *= mix(0.3f, 1.0f, SmoothStep(3, 20, nearest));
    }
}

}  // namespace

void AddFoldedCollar(WornCloth& worn, const FoldedCollar& collar, PartBuilder& builder) {
    std::vector<Corner> feet, edges;
    for (const FoldedCollar::Rib& rib : collar.ribs) {
        feet.push_back(Locate(worn, rib.foot));
        edges.push_back(Locate(worn, rib.edge));
    }
    Smooth(feet, 1);
    Smooth(edges, 4);
    std::vector<Corner> corners;
    const int ribs = int(feet.size());
    for (int i = 0; i < ribs; ++i) {
        for (Corner corner : Profile(feet[i], edges[i], collar.ribs[i].height)) {
            corner.sheet += collar.place + Vec2{(i - ribs / 2) * 6.0f, 0};
            corners.push_back(corner);
        }
    }
    Shade(worn, corners);
    AddGrid(corners, int(corners.size()) / ribs, builder);
}

}  // namespace ostrel::content::garments
