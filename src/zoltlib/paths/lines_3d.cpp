#include "zoltlib/paths/lines_3d.h"

#include "engine/scene/scene_camera.h"
#include "engine/scene/space.h"
#include "zoltlib/paths/cr_spline.h"

namespace ostrel {

void Lines3D::setLineVertex(Points points) {
    vertex = std::move(points);
    changed = true;
}

void Lines3D::clear() {
    if (lineObject) lineObject->Destroy();
    setLineVertex({});
}

void Lines3D::drawSpline(const Points& points, int numOfSegments, const engine::Colour& colour) {
    const CRSpline spline(points);
    const int last = std::max(numOfSegments - 1, 1);
    Points curve;
    for (int i = 0; i <= last; ++i) curve.push_back(spline.Interp(static_cast<float>(i) / static_cast<float>(last)));
    colors.assign(curve.size(), engine::ToColour(engine::ToPixel(colour)));
    if (debug)
        for (const glm::vec3 point : points)
            engine::SceneSettings::Of(engine::World::Current())
                .DrawLine(point, point + glm::vec3(0, 0, 0.02f), {1, 0, 0, 1});
    drawLineStrip(std::move(curve));
}

void Lines3D::drawLineStrip(Points points) {
    setLineVertex(std::move(points));
    topology = engine::LineRenderer::Topology::Strip;
    drawLine();
}

void Lines3D::drawSingleLines(Points points) {
    setLineVertex(std::move(points));
    topology = engine::LineRenderer::Topology::Lines;
    drawLine();
}

void Lines3D::drawLine() {
    if (!changed || vertex.empty()) return;
    if (!lineObject) lineObject = engine::SceneRoot(engine::World::Current()).AddChild("line");
    meshRenderer = lineObject->GetOrAdd<engine::LineRenderer>();
    meshRenderer->points = vertex;
    meshRenderer->colours = colors;
    meshRenderer->topology = topology;
}

glm::vec3 Lines3D::getPoint(glm::vec2 pixel) {
    const auto* camera = engine::SceneCamera::Main();
    if (!camera) return glm::vec3(0);
    return camera->ScreenToWorld({pixel.x, static_cast<float>(camera->PixelSize().y) - pixel.y}, camera->nearest);
}

}  // namespace ostrel
