#pragma once
#include <glm/gtc/quaternion.hpp>
#include <vector>

namespace ostrel {

// A uniform Catmull-Rom curve from the second point to the last but one; the outer two only shape its ends.
class CRSpline {
public:
    explicit CRSpline(std::vector<glm::vec3> points);

    std::vector<glm::vec3> pts;
    std::vector<float> lengths;  // of each section, then a 0

    int Sections() const { return static_cast<int>(pts.size()) - 3; }
    // From 0 to 1; beyond, the outer sections run on. Without a section it stays at the second point.
    glm::vec3 Interp(float t) const;
    glm::vec3 Velocity(float t) const;  // for one section, not for the whole
    glm::quat GetRot(float t) const;    // of points that are Euler degrees
    std::vector<float> Measure(int chords) const;

private:
    struct Place {
        glm::vec3 a, b, c, d;
        float u;
    };
    Place Locate(float t) const;
};

}  // namespace ostrel
