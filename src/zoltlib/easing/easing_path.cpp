#include "engine/core/log.h"
#include "engine/scene/space.h"
#include "zoltlib/easing/easing.h"

namespace ostrel {
namespace {

// A critically damped spring that takes about a second.
glm::vec3 SmoothDamp(glm::vec3 from, glm::vec3 to, glm::vec3& speed, float seconds) {
    constexpr float kStiffness = 2;
    const float decay = std::exp(-kStiffness * seconds);
    const glm::vec3 away = from - to, pull = (speed + kStiffness * away) * seconds;
    speed = (speed - kStiffness * pull) * decay;
    return to + (away + pull) * decay;
}

glm::vec3 TurnTowards(glm::vec3 from, glm::vec3 to, float amount) {
    to = engine::DirectionOrZero(to);
    if (to == glm::vec3(0)) return from;
    return glm::slerp(glm::quat(1, 0, 0, 0), glm::quat(from, to), std::clamp(amount, 0.0f, 1.0f)) * from;
}

}  // namespace

EasingPtr Easing::easePath(engine::Object* node, PathScript& path, float time, Group group) {
    EasingPtr easing = Queue(Target::path, time, EasingType::SplinePath, group);
    easing->transform = node;
    easing->path = &path;
    path.FindNodes();
    easing->pathStartEndNodes(1, static_cast<int>(path.getPositions().size()) - 2).setDelay(path.delay);
    return easing;
}

std::vector<EasingPtr> Easing::easeController(PathController& controller, float time, Group group) {
    std::vector<EasingPtr> easings;
    for (const auto& path : controller.paths) {
        if (!path) continue;
        easings.push_back(easePath(path->easingTarget.Get(), *path, time > 0 ? time : path->easingTime, group));
        easings.back()->alignPathWithSpeed(path->alignWithSpeed);
    }
    return easings;
}

std::vector<EasingPtr> Easing::easeController(engine::Object& node, float time, Group group) {
    auto* controller = node.Get<PathController>();
    return controller ? easeController(*controller, time, group) : std::vector<EasingPtr>();
}

void Easing::ApplyPath() {
    if (!transform || !path) return engine::Log("EasePath error: " + easingGroup + " " + animationCurveName);
    const CRSpline spline(path->getPositions());  // anew: nodes may move
    const float node = glm::mix(static_cast<float>(pathStartNode), static_cast<float>(pathEndNode), normalizedTime);
    const float t = (node - 1) / static_cast<float>(std::max(spline.Sections(), 1));
    Place(spline.Interp(t));
    engine::Transform& moved = transform->GetTransform();
    if (lookAtTransform)
        moved.SetWorldRotation(
            engine::LookRotation(engine::PositionOf(*lookAtTransform) - moved.WorldPosition(), vectorUp));
    else if (pathAlignWithSpeed)
        Turn(engine::LookRotation(spline.Velocity(t)));
    else
        moved.SetWorldRotation(engine::LookRotation(SmoothedHeading()));
}

// Follows the nodes' rotations with a lag, which is blended in at the start and out at the end.
glm::vec3 Easing::SmoothedHeading() {
    constexpr float kAhead = 0.01f, kBlend = 0.05f;
    const CRSpline rotations(path->getRotations());
    const glm::vec3 ahead = rotations.GetRot(std::min(normalizedTime + kAhead, 1.0f)) * engine::kForward;
    currentPosSmooth = SmoothDamp(currentPosSmooth, ahead, vf, path->GetWorld().GetClock().Delta());
    return TurnTowards(rotations.GetRot(normalizedTime) * engine::kForward, currentPosSmooth,
                       std::min(normalizedTime, 1 - normalizedTime) / kBlend);
}

}  // namespace ostrel
