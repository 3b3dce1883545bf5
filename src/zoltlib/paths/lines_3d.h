#pragma once
#include "engine/scene/renderers.h"

namespace ostrel {

// Turns points, or a curve through them, into an object "line". It lives until clear().
class Lines3D {
public:
    using Points = std::vector<glm::vec3>;

    engine::Ref<engine::Object> lineObject;
    engine::Ref<engine::LineRenderer> meshRenderer;  // the user gives it a material
    Points vertex;
    std::vector<engine::Colour> colors;
    bool changed = false;
    engine::LineRenderer::Topology topology = engine::LineRenderer::Topology::Lines;
    bool debug = true;  // marks the points that shape a curve

    void setLineVertex(Points points);
    void clear();
    void drawSpline(const Points& points, int numOfSegments, const engine::Colour& colour = engine::kWhite);
    void drawLineStrip(Points points);
    void drawLineStrip(glm::vec3 from, glm::vec3 to) { drawLineStrip(Points{from, to}); }
    void drawSingleLines(Points points);
    void drawLine();

    // On the main camera's nearest plane, under a pixel counted from the upper left.
    static glm::vec3 getPoint(glm::vec2 pixel);
    static glm::vec3 getPoint(float x, float y) { return getPoint({x, y}); }
};

}  // namespace ostrel
