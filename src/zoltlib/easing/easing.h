#pragma once
#include <any>

#include "zoltlib/easing/easing_type.h"
#include "zoltlib/paths/path_script.h"

namespace ostrel {

enum class EasingLoopType { None, Loop, PingPong };  // PingPong runs once, like None

class Easing;
using EasingPtr = std::shared_ptr<Easing>;

// One value on its way along a curve. A factory queues it; the EasingManager starts it with its next step.
//
//     Easing::moveTo(door, open, 2, EasingType::OutCubic)->setDelay(1).setOnEasingComplete(ring, this);
class Easing : public std::enable_shared_from_this<Easing> {
public:
    enum class Target { floatValue, position, rotation, color, vector3, path };
    enum class StartingOptions { none, fetchStartingPosition, fetchStartingRotation };
    enum class Space { World, Local };
    using Group = const std::string&;
    static constexpr const char* kDefaultGroup = "default";

    // They throw std::out_of_range for a type without a function: see EasingManager::getFunction.
    static EasingPtr easeFloat(float start, float end, float time, EasingType type, Group group = kDefaultGroup);
    static EasingPtr easeVector3(glm::vec3 start, glm::vec3 end, float time, EasingType type,
                                 Group group = kDefaultGroup);
    static EasingPtr easeColor(engine::Colour start, engine::Colour end, float time, EasingType type,
                               Group group = kDefaultGroup);
    static EasingPtr easeToPosition(engine::Object& node, glm::vec3 start, glm::vec3 end, float time, EasingType type,
                                    Group group = kDefaultGroup, Space space = Space::World);
    static EasingPtr easeToRotation(engine::Object& node, glm::quat start, glm::quat end, float time, EasingType type,
                                    Group group = kDefaultGroup, Space space = Space::World);
    // From where the node is when the tween starts.
    static EasingPtr moveTo(engine::Object& node, glm::vec3 end, float time, EasingType type,
                            Group group = kDefaultGroup, Space space = Space::World);
    static EasingPtr rotateTo(engine::Object& node, glm::quat end, float time, EasingType type,
                              Group group = kDefaultGroup, Space space = Space::World);
    static EasingPtr easeNextFrame(Group group, std::function<void(Easing&)> onComplete);  // after 0.1 s
    // To the node "Stop", or once around a closed path.
    static EasingPtr easePath(engine::Object* node, PathScript& path, float time, Group group = kDefaultGroup);
    // Without a time, each path takes its own.
    static std::vector<EasingPtr> easeController(PathController& controller, float time, Group group = kDefaultGroup);
    static std::vector<EasingPtr> easeController(engine::Object& node, float time, Group group = kDefaultGroup);

    Easing& setDelay(float seconds) { return Set(delay, seconds); }
    Easing& setEaseTime(float seconds) { return Set(easeTime, seconds); }
    Easing& loopMe(EasingLoopType type) { return Set(looping, type); }
    Easing& setCustomFunction(EasingFunction function) { return Set(fn, std::move(function)); }
    Easing& setAnimationCurveName(std::string name) { return Set(animationCurveName, std::move(name)); }
    Easing& setStartingOptions(StartingOptions options) { return Set(startingOptions, options); }
    Easing& alignPathWithSpeed(bool align) { return Set(pathAlignWithSpeed, align); }
    Easing& pathStartEndNodes(int start, int end) { return Set(pathStartNode, start).Set(pathEndNode, end); }
    Easing& lookAt(engine::Object& node, glm::vec3 up) { return Set(lookAtTransform, {&node}).Set(vectorUp, up); }
    Easing& pause() { return Set(paused, true); }
    Easing& play() { return Set(paused, false); }
    Easing& queueEasing(const EasingPtr& other);  // all that are queued start together when this one completes

    // A callback ends with its owner, if it is given one.
    using Owner = const engine::Referable*;
    template <class... Values>
    using Callback = std::function<void(Easing&, Values...)>;
    Easing& setOnEasingStart(std::function<void()> call, Owner owner = {}) { return Add(onEasingStart, call, owner); }
    Easing& setOnEasingComplete(Callback<> call, Owner owner = {}) { return Add(onEasingComplete, call, owner); }
    Easing& setOnEasingremoved(Callback<> call, Owner owner = {}) { return Add(onEasingRemoved, call, owner); }
    Easing& setOnEasingProgressFloat(Callback<float> call, Owner owner = {}) {
        return Add(onEasingProgressFloat, call, owner);
    }
    Easing& setOnEasingProgressVector3(Callback<glm::vec3> call, Owner owner = {}) {
        return Add(onEasingProgressVector3, call, owner);
    }
    Easing& setOnEasingProgressColor(Callback<engine::Colour> call, Owner owner = {}) {
        return Add(onEasingProgressColor, call, owner);
    }

    bool ease(float updateTime);  // one step; true when it has finished
    void starting();
    void complete();
    void clear();                                      // asks for its removal
    void removeMe() { onEasingRemoved.Raise(*this); }  // only tells

    engine::Event<> onEasingStart;
    engine::Event<Easing&> onEasingComplete, onEasingRemoved;
    engine::Event<Easing&, float> onEasingProgressFloat;
    engine::Event<Easing&, glm::vec3> onEasingProgressVector3;
    engine::Event<Easing&, engine::Colour> onEasingProgressColor;

    Target target = Target::floatValue;
    float inValue = 0, outValue = 0;
    glm::vec3 inVector{0}, outVector{0};  // of a rotation: Euler degrees
    engine::Colour inColor, outColor;
    engine::Ref<engine::Object> transform;
    Space space = Space::World;

    float easeTime = 0, elapsed = 0, delay = 0, normalizedTime = 0;
    EasingType easingType = EasingType::Linear;
    EasingFunction fn;
    std::string animationCurveName;
    EasingLoopType looping = EasingLoopType::None;
    StartingOptions startingOptions = StartingOptions::none;
    std::string easingGroup = kDefaultGroup;
    std::vector<EasingPtr> chainedEasings;
    bool started = false, completed = false, chained = false, paused = false, toBeRemoved = false;
    std::any param;  // the caller's

    engine::Ref<PathScript> path;
    int pathStartNode = 0, pathEndNode = 0;
    bool pathAlignWithSpeed = false;
    engine::Ref<engine::Object> lookAtTransform;
    glm::vec3 vectorUp{0, 1, 0};
    glm::vec3 currentPosSmooth{0}, vf{0};  // the smoothed heading, and its speed

private:
    static EasingPtr Queue(Target target, float time, EasingType type, Group group);
    template <class T>
    Easing& Set(T& field, T value) {
        field = std::move(value);
        return *this;
    }
    template <class Event, class Call>
    Easing& Add(Event& event, const Call& call, Owner owner) {
        event.Add(owner, call);
        return *this;
    }
    void Apply();
    void ApplyPath();
    glm::vec3 SmoothedHeading();
    glm::vec3 NodePosition() const;
    glm::quat NodeRotation() const;
    void Place(glm::vec3 position) const;
    void Turn(glm::quat rotation) const;
};

}  // namespace ostrel
