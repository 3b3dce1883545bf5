#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/scene/colliders.h"
#include "engine/scene/space.h"
#include "zoltlib/paths/path_script.h"

namespace ostrel {

engine::Object& PathScript::cloneNode(engine::Object& node) {
    engine::Object& clone = *node.Parent()->AddChild("NodeXX");
    clone.GetTransform().position = node.GetTransform().position;
    clone.GetTransform().rotation = node.GetTransform().rotation;
    clone.Add<PathNodeHelper>()->ps = this;
    return clone;
}

engine::Object& PathScript::AddBeside(engine::Object& target, int offset) {
    engine::Object& clone = cloneNode(target);
    const auto place = std::find(path.begin(), path.end(), &target);
    path.emplace(place == path.end() ? place : place + offset, &clone);
    AutoRenameAllNodes();
    return clone;
}

void PathScript::removeNode(engine::Object& target) {
    std::erase(path, &target);
    target.Destroy();
    AutoRenameAllNodes();
}

void PathScript::AutoRenameAllNodes() {
    const auto nameAt = [this](int i) -> std::string {
        if (i < 2) return i == 0 ? "00" : "Start";
        if (i >= Count() - 2) return i == Count() - 2 ? "Stop" : "99";
        return "Node" + engine::ToPadded(i - 1, 2);
    };
    for (int i = 0; const auto& node : path) {
        if (node) {
            node->SetName(nameAt(i));
            node->SetChildIndex(i);
        }
        ++i;
    }
}

void PathScript::MoveNode(int index, glm::vec3 to) {
    if (const auto& node = path[static_cast<size_t>(index)]) node->GetTransform().SetWorldPosition(to);
}

void PathScript::DistributeNodes() {
    if (Count() < 4) return;
    if (splineLengths.empty()) Measure();
    const CRSpline spline(NodePositions());
    const float step = splineLenght / static_cast<float>(Count() - 3);
    for (int i = 1; i <= Count() - 2; ++i) MoveNode(i, spline.Interp(getT(step * static_cast<float>(i - 1))));
}

void PathScript::EvenlyDistributeNodes() {
    if (Count() < 5) return engine::LogError("Can't evenly distribute a spline with less than 5 nodes!");
    if (splineLengths.empty()) Measure();
    const CRSpline spline(getPositions());
    const float step = splineLenght / static_cast<float>(Count() - 3);
    for (int i = 2; i <= Count() - 3; ++i) MoveNode(i, spline.Interp(getT(step * static_cast<float>(i - 1))));
    const auto nameOf = [](const engine::Ref<engine::Object>& node) { return node ? node->Name() : ""; };
    engine::Log("Evenly distribuited nodes from " + nameOf(path[2]) + " to " + nameOf(path[path.size() - 3]) +
                " of spline " + GetObject().Name());
}

void PathScript::alignNodesWithSpeed() {
    if (Count() < 4) return;
    const CRSpline spline(NodePositions());
    for (float i = 0; const auto& node : path) {
        const glm::vec3 heading = spline.Velocity(i++ / static_cast<float>(Count()));
        if (node) node->GetTransform().SetWorldRotation(engine::LookRotation(heading));
    }
}

void PathScript::LayNodesOnGround() {
    if (path.empty()) return engine::LogError("No nodes to lay");
    for (int i = 0; const glm::vec3 place : NodePositions()) {
        if (const auto hit = engine::Raycast(GetWorld(), {place + engine::kUp * 0.1f, -engine::kUp}))
            MoveNode(i, {place.x, hit->position.y + layOffestY, place.z});
        ++i;
    }
    engine::Log(engine::Format("Nodes of spline {0} layed at {1} meters from ground", GetObject().Name(), layOffestY));
}

}  // namespace ostrel
