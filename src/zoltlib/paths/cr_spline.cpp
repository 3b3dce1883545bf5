#include "zoltlib/paths/cr_spline.h"

#include "engine/scene/space.h"

namespace ostrel {

CRSpline::CRSpline(std::vector<glm::vec3> points) : pts(std::move(points)), lengths(Measure(20)) {}

CRSpline::Place CRSpline::Locate(float t) const {
    if (Sections() < 1) {
        const glm::vec3 only = pts.empty() ? glm::vec3(0) : pts[pts.size() > 1];
        return {only, only, only, only, 0};
    }
    const auto count = static_cast<float>(Sections());
    const float section = t > 0 ? std::min(std::floor(t * count), count - 1) : 0;
    const auto i = static_cast<size_t>(section);
    return {pts[i], pts[i + 1], pts[i + 2], pts[i + 3], t * count - section};
}

glm::vec3 CRSpline::Interp(float t) const {
    const auto [a, b, c, d, u] = Locate(t);
    return 0.5f * ((-a + 3.0f * b - 3.0f * c + d) * (u * u * u) + (2.0f * a - 5.0f * b + 4.0f * c - d) * (u * u) +
                   (c - a) * u + 2.0f * b);
}

glm::vec3 CRSpline::Velocity(float t) const {
    const auto [a, b, c, d, u] = Locate(t);
    return 1.5f * (-a + 3.0f * b - 3.0f * c + d) * (u * u) + (2.0f * a - 5.0f * b + 4.0f * c - d) * u + 0.5f * (c - a);
}

glm::quat CRSpline::GetRot(float t) const {
    const Place place = Locate(t);
    return glm::slerp(engine::FromEulerDegrees(place.b), engine::FromEulerDegrees(place.c),
                      std::clamp(place.u, 0.0f, 1.0f));
}

std::vector<float> CRSpline::Measure(int chords) const {
    std::vector<float> measured(static_cast<size_t>(std::max(Sections() + 1, 0)));
    const auto at = [&](int chord) {
        return Interp(static_cast<float>(chord) / static_cast<float>(chords * Sections()));
    };
    for (int chord = 0; chord < std::max(chords, 0) * Sections(); ++chord)
        measured[static_cast<size_t>(chord / chords)] += glm::distance(at(chord), at(chord + 1));
    return measured;
}

}  // namespace ostrel
