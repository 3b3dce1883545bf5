#include "demo/content/garments/cloth/drape.h"
#include "demo/content/garments/pattern/shirt.h"

namespace ostrel::content::garments {
namespace {

// Cloth that is a hair too large for its place has to crease. It keeps within a few millimetres of the smooth cloth, so
// that the folds fit the garment that is drawn.
Cloth Crease(const Cloth& smooth, const Body& body, DrapeOptions drape) {
    Cloth cloth = Refine(smooth);
    const std::vector<Vec3> normals = ParticleNormals(cloth);
    for (size_t i = 0; i < normals.size(); ++i) {  // a first unevenness for the folds to grow from
        const Vec3 p = cloth.position[i] * 0.11f;
        cloth.position[i] += normals[i] * (0.25f * Sine(p.x + 1.7f * Sine(p.y * 0.9f)) * Sine(p.y * 1.3f + p.z));
    }
    drape.seconds = 0.25f, drape.bending = 0.035f, drape.selfDistance = 0, drape.pressure = drape.gravity = 0;
    drape.friction = 0, drape.damping = 20, drape.ease = 1.007f, drape.leash = 5;
    Drape(cloth, body, drape);
    return cloth;
}

// Below the armpits a shirt has more cloth than the body fills. Left alone it folds over itself there, which breaks
// bands and the outline; a wearer's pull at the hem leaves soft waves.
void TidySides(Cloth& cloth, const Body& body, const Cut& cut, float skin) {
    const ShirtMeasures m = MeasureShirt(cut);
    std::vector<float> share(cloth.position.size());
    for (size_t f = 0; f < cloth.triangles.size(); ++f) {
        const PieceFrame& frame = cloth.frames[cloth.piece[f]];
        if (!frame.trunk) continue;
        for (int corner : cloth.triangles[f]) {
            const Vec2 at = cloth.sheet[corner] - frame.origin;
            share[cloth.particle[corner]] = 0.9f * SmoothStep(m.chest - 190, m.chest - 80, std::abs(at.x)) *
                                            SmoothStep(m.armpit - 40, m.armpit + 60, -at.y);
        }
    }
    Soften(cloth, share);
    for (size_t i = 0; i < share.size(); ++i) {
        Vec3 out{0, 0, 0};
        const float inside = skin - body.DistanceAt(cloth.position[i], out);
        if (inside > 0 && share[i] > 0) cloth.position[i] += out * inside;
    }
}

// Shorts stay within the body that shirts are draped over, so that every shirt covers all of them. The limit is soft,
// which keeps their folds, and opens below the longest shirt's hem.
void TuckIn(Cloth& cloth, const Body& underShirts) {
    constexpr float kHem = 840, kWaist = 1030, kRoom = 1, kSoftness = 8;
    for (Vec3& p : cloth.position) {
        Vec3 out{0, 0, 0};
        const float below = std::max(0.0f, kHem - p.y);
        const float beyond =
            underShirts.DistanceAt({p.x, std::clamp(p.y, kHem, kWaist), p.z}, out) + kRoom - below * below / 1600;
        const float near = std::max(0.0f, kSoftness - std::abs(beyond));
        p -= Vec3{out.x, 0, out.z} * (std::max(0.0f, beyond) + near * near / (4 * kSoftness));
    }
}

}  // namespace

WornGarment Wear(const Pattern& pattern, const Cut& cut, FittingRoom& room) {
    const bool isTight = cut.kind == Kind::Socks;
    WornGarment worn{Sew(pattern), {}};
    Cloth& cloth = worn.cloth;
    const Body& body = room.BodyFor(cut.kind, cut.figure, false);
    // Stiff and slippery first, so that the cloth slides into place before it may crease.
    DrapeOptions drape;
    drape.pressure = isTight ? 0.0f : 180.0f;
    drape.gravity = isTight ? 120.0f : 1200.0f;
    drape.skin = isTight ? 1.5f : 3.0f;
    drape.seconds = cut.isRough ? 1.0f : 2.5f, drape.bending = 40, drape.friction = 0, drape.selfDistance = 9;
    Drape(cloth, body, drape);
    if (!cut.isRough) {
        drape.seconds = 3, drape.bending = 0.6f, drape.friction = 0.05f;
        Drape(cloth, body, drape);
        cloth = Refine(cloth);
        drape.seconds = 2.5f, drape.friction = 0.1f, drape.selfDistance = 5;
        drape.bending = cut.kind == Kind::Shorts ? 0.5f : 0.18f;
        drape.pressure = isTight ? 0.0f : cut.kind == Kind::Shirt ? 72.0f : 56.0f;
        const Body& relaxed = room.BodyFor(cut.kind, cut.figure, true);
        Drape(cloth, relaxed, drape);
        if (cut.kind == Kind::Shirt) TidySides(cloth, relaxed, cut, drape.skin);
        if (cut.kind == Kind::Shorts) {
            Soften(cloth, std::vector<float>(cloth.position.size(), 0.5f));
            TuckIn(cloth, room.BodyFor(Kind::Shirt, cut.figure, true));
        }
        if (!isTight) worn.creased = Crease(cloth, relaxed, drape);
    }
    EvenOut(cloth);
    if (pattern.twinDistance > 0) AddTwin(cloth, pattern.twinDistance);
    return worn;
}

}  // namespace ostrel::content::garments
