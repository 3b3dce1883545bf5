#include "demo/content/garments/studio/camera.h"
#include "demo/content/garments/studio/cloth_light.h"
#include "demo/content/garments/studio/raster.h"

namespace ostrel::content::garments {
namespace {

// The nearest cloth behind each pixel.
struct Hit {
    float depth = -1e9f;
    int garment = -1, part = 0, triangle = 0;
    Vec3 weights{0, 0, 0};
    bool isInside = false;
};

class Shot {
public:
    Shot(const std::vector<Dressed>& garments, const View& view, int width, int height)
        : m_garments(garments),
          m_width(width),
          m_height(height),
          m_pixelSize(view.height / height),
          m_camera(Ahead(view), view.target, view.height, width, height, 3600),
          m_lights{m_camera.Eye(), KeyLight(view)},
          m_shadow(garments, m_lights.key, view.target),
          m_hits(size_t(width) * height) {
        for (int g = 0; g < int(garments.size()); ++g) {
            for (int p = 0; p < int(garments[g].parts->size()); ++p) Expose(g, p);
        }
    }

    engine::Picture Develop() const {
        engine::Picture picture(m_width, m_height);
        for (size_t i = 0; i < m_hits.size(); ++i) {
            if (m_hits[i].garment >= 0) picture.Pixels()[i] = Shade(m_hits[i], uint32_t(i));
        }
        return picture;
    }

private:
    static Vec3 Ahead(const View& view) {
        const float turn = view.turn * kPi / 180, lift = view.lift * kPi / 180;
        return {Sine(turn) * Cosine(lift), Sine(lift), Cosine(turn) * Cosine(lift)};
    }
    // The lights turn with the camera: a product is lit from the viewer's side.
    static Vec3 KeyLight(const View& view) {
        const float turn = view.turn * kPi / 180;
        const Vec3 right{Cosine(turn), 0, -Sine(turn)}, forward{Sine(turn), 0, Cosine(turn)};
        return Normalised(right * -0.62f + Vec3{0, 0.78f, 0} + forward * 0.72f);
    }

    void Expose(int garment, int index) {
        const Part& part = (*m_garments[garment].parts)[index];
        std::vector<Vec3> seen;
        for (Vec3 p : part.positions) seen.push_back(m_camera.Project(p));
        for (int f = 0; f < int(part.triangles.size()); ++f) {
            const Triangle& t = part.triangles[f];
            const Vec3 a = seen[t[0]], b = seen[t[1]], c = seen[t[2]];
            const bool isInside = (b.x - a.x) * (c.y - a.y) < (b.y - a.y) * (c.x - a.x);
            VisitPixels(a, b, c, m_width, m_height, [&](int x, int y, Vec3 weights) {
                Hit& hit = m_hits[size_t(y) * m_width + x];
                const float depth = dot(weights, Vec3{a.z, b.z, c.z});
                if (depth > hit.depth) hit = {depth, garment, index, f, weights, isInside};
            });
        }
    }

    engine::Pixel Shade(const Hit& hit, uint32_t grain) const {
        const Dressed& garment = m_garments[hit.garment];
        const Part& part = (*garment.parts)[hit.part];
        const auto [a, b, c] = part.triangles[hit.triangle];
        auto blend = [&](const auto& values) {
            return values[a] * hit.weights.x + values[b] * hit.weights.y + values[c] * hit.weights.z;
        };
        Surface s;
        s.position = blend(part.positions);
        s.normal = Normalised(blend(part.normals)) * (hit.isInside ? -1.0f : 1.0f);
        s.uv = blend(part.coordinates);
        s.open = blend(part.light)[hit.isInside];
        s.isInside = hit.isInside;
        s.pixelSize = m_pixelSize;
        // Tangents from the pattern itself: coordinates run along the threads.
        const Vec3 e = part.positions[b] - part.positions[a], f = part.positions[c] - part.positions[a];
        const Vec2 d = part.coordinates[b] - part.coordinates[a], g = part.coordinates[c] - part.coordinates[a];
        const float turn = Cross(d, g) < 0 ? -1.0f : 1.0f;
        const Vec3 t = (e * g.y - f * d.y) * turn, u = (f * d.x - e * g.x) * turn;
        s.tangent = Normalised(t - s.normal * dot(s.normal, t));
        s.bitangent = Normalised(u - s.normal * dot(s.normal, u) - s.tangent * dot(s.tangent, u));
        const float lit = m_shadow.Light(s.position, grain);
        const Vec3 colour = LightCloth(s, garment.look, garment.look.areas[part.area], m_lights, lit);
        return ToPixel(engine::Colour{colour.r, colour.g, colour.b, 1});
    }

    const std::vector<Dressed>& m_garments;
    int m_width, m_height;
    float m_pixelSize;
    Camera m_camera;
    Lights m_lights;
    Shadow m_shadow;
    std::vector<Hit> m_hits;
};

}  // namespace

View FrontView(Kind kind) {
    constexpr float kHeight = 810;  // one scale for the whole range: shorts look smaller than shirts
    if (kind == Kind::Shirt) return {0, 4, {0, 1214, 0}, kHeight};
    if (kind == Kind::Shorts) return {0, 4, {0, 810, 0}, kHeight};
    return {24, 6, {0, 222, 30}, kHeight};
}

engine::Picture Photograph(const std::vector<Dressed>& garments, const View& view, int width, int height) {
    return engine::Resized(Shot(garments, view, width * 3, height * 3).Develop(), width, height);
}

}  // namespace ostrel::content::garments
