#include "zoltlib/paths/path_script.h"

#include <numeric>

#include "engine/scene/scene_settings.h"
#include "engine/scene/shapes.h"
#include "engine/scene/space.h"

namespace ostrel {

void PathScript::FindNodes() {
    if (!path.empty()) return;
    engine::Object& own = GetObject();
    const bool isNew = own.ChildCount() == 0;
    if (isNew)
        for (const float z : {-3.0f, 0.0f, 3.0f, 6.0f}) {
            engine::Object& node = *own.AddChild("node");
            node.GetTransform().position.z = z;
            node.Add<PathNodeHelper>()->ps = this;
        }
    for (int i = 0; i < own.ChildCount(); ++i)
        if (own.Child(i)->Get<PathNodeHelper>()) path.emplace_back(own.Child(i));
    if (isNew) AutoRenameAllNodes();
}

void PathScript::OnStart() {
    FindNodes();
    if (!engine::SceneSettings::IsEdited()) diffuse = engine::UnlitMaterial(engine::kWhite);
}

std::vector<glm::vec3> PathScript::NodePositions() const {
    std::vector<glm::vec3> points;
    for (const auto& node : path) points.push_back(node ? engine::PositionOf(*node) : glm::vec3(0));
    return points;
}

std::vector<glm::vec3> PathScript::getPositions() const {
    const std::vector<glm::vec3> nodes = NodePositions();
    if (!round || nodes.empty()) return nodes;
    std::vector<glm::vec3> ring;
    for (size_t i = 0; i < nodes.size() + 3; ++i) ring.push_back(nodes[(i + nodes.size() - 1) % nodes.size()]);
    return ring;
}

std::vector<glm::vec3> PathScript::getRotations() const {
    std::vector<glm::vec3> angles;
    for (const auto& node : path)
        angles.push_back(node ? engine::ToEulerDegrees(node->GetTransform().WorldRotation()) : glm::vec3(0));
    if (!round || angles.empty()) return angles;
    const glm::vec3 first = angles.front(), last = angles.back();
    angles.insert(angles.begin(), last);
    angles.push_back(first);
    return angles;
}

void PathScript::Measure() {
    splineLengths = CRSpline(getPositions()).Measure(smooth);
    splineLenght = std::accumulate(splineLengths.begin(), splineLengths.end(), 0.0f);
}

float PathScript::ParameterAt(float distance) const {
    if (splineLengths.size() < 2) return 0;
    const size_t sections = splineLengths.size() - 1;
    size_t section = 0;
    for (; section + 1 < sections && splineLengths[section] < distance; ++section) distance -= splineLengths[section];
    // Behind a last section without length the end has been passed.
    const float within = splineLengths[section] > 0 ? distance / splineLengths[section] : distance > 0 ? 2.0f : 0.0f;
    return (static_cast<float>(section) + within) / static_cast<float>(sections);
}

void PathScript::OnFrame() {
    if (!engine::SceneSettings::IsEdited() || Count() < 4) return;
    const CRSpline spline(getPositions());
    DrawPreview(spline);
    Measure();
    Scrub(spline);
}

void PathScript::DrawPreview(const CRSpline& spline) const {
    engine::SceneSettings& scene = engine::SceneSettings::Of(GetWorld());
    const auto pieces = static_cast<float>(smooth * Count());
    for (float i = 1; i <= pieces; ++i)
        scene.DrawLine(spline.Interp(i / pieces), spline.Interp((i - 1) / pieces), pathColor);

    const auto drawDashed = [&](glm::vec3 from, glm::vec3 to) {
        constexpr float kDashesInAMetre = 5;
        const float parts = std::ceil(glm::distance(from, to) * kDashesInAMetre * 2);
        for (float i = 0; i < parts; i += 2)
            scene.DrawLine(glm::mix(from, to, i / parts), glm::mix(from, to, (i + 1) / parts), pathColor);
    };
    const std::vector<glm::vec3> nodes = NodePositions();
    drawDashed(nodes[0], nodes[1]);
    drawDashed(nodes[nodes.size() - 2], nodes.back());
}

void PathScript::Scrub(const CRSpline& spline) {
    handle = std::max(std::min(handle, easingTime + delay), 0.0f);
    const float seconds = std::max(std::min(handle - delay, easingTime), 0.0f);
    if (easingTime <= 0) easingTime = 1;
    if (!easingTarget) return;
    const float t = seconds / easingTime;
    engine::Transform& target = easingTarget->GetTransform();
    target.SetWorldPosition(spline.Interp(t));
    if (freeRotate) return;
    target.SetWorldRotation(alignWithSpeed ? engine::LookRotation(spline.Velocity(t))
                                           : engine::FromEulerDegrees(CRSpline(getRotations()).Interp(t)));
}

void PathController::OnFrame() {
    if (!engine::SceneSettings::IsEdited()) return;
    float longest = 0;
    for (const auto& path : paths)
        if (path) longest = std::max(longest, path->easingTime + path->delay);
    masterHandle = std::clamp(masterHandle, 0.0f, longest);
    for (const auto& path : paths)
        if (path) path->handle = masterHandle;
}

}  // namespace ostrel
