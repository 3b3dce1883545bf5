#include "demo/content/garments/studio/cloth_light.h"

namespace ostrel::content::garments {
namespace {

using Vec4 = glm::vec4;

Vec4 Fetch(const engine::Picture& picture, int x, int y) {
    const engine::Pixel p = picture.At(x, y);
    return Vec4{p.r, p.g, p.b, p.a} * (1 / 255.0f);
}

Vec4 SampleAt(const engine::Picture& picture, Vec2 uv, bool repeat) {
    const int w = picture.Width(), h = picture.Height();
    const float x = uv.x * w - 0.5f, y = uv.y * h - 0.5f, left = std::floor(x), low = std::floor(y);
    auto column = [&](int i) { return repeat ? (i % w + w) % w : std::clamp(i, 0, w - 1); };
    auto row = [&](int i) { return repeat ? (i % h + h) % h : std::clamp(i, 0, h - 1); };
    const int x0 = column(int(left)), x1 = column(int(left) + 1), y0 = row(int(low)), y1 = row(int(low) + 1);
    return mix(mix(Fetch(picture, x0, y0), Fetch(picture, x1, y0), x - left),
               mix(Fetch(picture, x0, y1), Fetch(picture, x1, y1), x - left), y - low);
}

Vec3 Rgb(const engine::Colour& c) {
    return {c.r, c.g, c.b};
}

Vec3 Paint(const Surface& s, const Look& look, const engine::Colour& area) {
    Vec3 c = Rgb(area);
    if (look.mask) {
        const Vec4 mask = SampleAt(*look.mask, s.uv, false);
        for (int slot = 0; slot < 4; ++slot) c = mix(c, Rgb(look.slots[slot]), mask[slot] * look.slots[slot].a);
    }
    if (look.patches && !s.isInside) {
        const Vec4 patch = SampleAt(*look.patches, s.uv, false);
        c = mix(c, Vec3(patch), patch.a);
    }
    if (look.stitching && !s.isInside) {
        const Vec4 thread = SampleAt(*look.stitching, s.uv, false);
        c = mix(c, glm::clamp(c * (0.55f + 0.9f * thread.r) + 0.06f * thread.r, 0.0f, 1.0f), thread.a);
    }
    // Cloth under studio light never shows the full ink: purest colours look like plastic.
    c = mix(c, Vec3(dot(c, Vec3{0.3f, 0.59f, 0.11f})), 0.05f);
    return glm::pow(c, Vec3(2.2f)) * 0.9f + 0.006f;
}

Vec3 BumpedNormal(const Surface& s, const Look& look) {
    Vec2 slope{0, 0};
    if (look.seams && !s.isInside) {
        const Vec4 seam = SampleAt(*look.seams, s.uv, false) * 2.0f - 1.0f;
        slope += Vec2{seam.x, seam.y} / std::max(0.2f, seam.z);
    }
    if (look.textile) {
        // From afar the loops are finer than the pixels and would only shimmer.
        const float share = 0.7f * (1 - SmoothStep(0.12f, 0.4f, s.pixelSize));
        const Vec4 knit = SampleAt(*look.textile, s.uv * look.tiling, true) * 2.0f - 1.0f;
        slope += Vec2{knit.x, knit.y} * share;
    }
    return Normalised(s.normal + s.tangent * slope.x + s.bitangent * slope.y);
}

// White ceiling, grey walls, light floor.
Vec3 Room(Vec3 d) {
    const Vec3 c = mix(Vec3{0.62f, 0.63f, 0.66f}, Vec3{1.12f, 1.11f, 1.08f}, SmoothStep(-0.3f, 0.9f, d.y));
    return mix(c, Vec3{0.74f, 0.73f, 0.71f}, 1 - SmoothStep(-0.95f, -0.2f, d.y));
}

float Highlight(Vec3 n, Vec3 light, Vec3 view) {
    constexpr float rough = 0.55f, a2 = rough * rough * rough * rough;
    const Vec3 half = Normalised(light + view);
    const float nh = std::max(dot(n, half), 0.0f), d = nh * nh * (a2 - 1) + 1;
    return a2 / (kPi * d * d) * (0.04f + 0.96f * std::pow(1 - std::max(dot(half, view), 0.0f), 5.0f)) * 0.25f;
}

}  // namespace

Vec3 LightCloth(const Surface& s, const Look& look, const engine::Colour& area, const Lights& lights, float keyShare) {
    const Vec3 view = Normalised(lights.eye - s.position), n = BumpedNormal(s, look), albedo = Paint(s, look, area);
    const float shade = keyShare * mix(0.55f, 1.0f, s.open);
    const float soft = Clamp01((dot(n, lights.key) + 0.22f) / 1.22f);
    const Vec3 fill = Normalised({-lights.key.x, 0.15f, lights.key.z * 0.6f});
    Vec3 light = Room(n) * 0.51f * std::pow(s.open, 1.5f);
    light += Vec3{1, 0.985f, 0.96f} * (0.90f * soft * soft * shade);
    light += Vec3{0.92f, 0.96f, 1} * (0.16f * Clamp01(dot(n, fill) * 0.8f + 0.2f) * s.open);

    Vec3 c = albedo * light * 1.2f;
    const float edge = std::pow(1 - Clamp01(dot(n, view)), 4.0f);
    c += (albedo * 0.5f + 0.06f) * edge * Room(glm::reflect(-view, n)) * (0.38f * s.open);  // fuzz of the fibres
    if (!s.isInside) c += Highlight(n, lights.key, view) * shade * 1.3f;
    // White cloth keeps its folds where the light is strongest.
    const Vec3 bright = max(c - 0.72f, Vec3(0)) / 0.22f;
    c = min(c, Vec3(0.72f)) + 0.22f * (1.0f - glm::exp(-bright));
    c *= 1 - 0.45f * std::sqrt(edge);  // and its outline on a white tile
    return glm::pow(glm::clamp(c, 0.0f, 1.0f), Vec3(1 / 2.2f));
}

}  // namespace ostrel::content::garments
