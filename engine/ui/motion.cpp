#include "engine/ui/motion.h"

#include "engine/ui/group.h"

namespace engine {

namespace {

template <class Value>
Value Between(const Value& from, const Value& to, float amount) {
    return from + (to - from) * amount;
}
Colour Between(const Colour& from, const Colour& to, float amount) {
    return Mix(from, to, amount);
}
glm::quat Between(const glm::quat& from, const glm::quat& to, float amount) {
    return glm::slerp(from, to, amount);
}

// In a sequence a part may outlive its target.
template <class Target, class Value, class Get, class Set>
Tween Change(Target& target, Value to, float seconds, Get get, Set set) {
    static char kind;  // one for each caller: their lambdas differ
    const Ref<Target> held = &target;
    const auto from = std::make_shared<Value>(to);
    const auto apply = [=](float amount) {
        if (held) set(*held, Between(*from, to, amount));
    };
    const auto begin = [=] {
        if (held) *from = get(*held);
    };
    return Tween(seconds, apply, begin).Of(&target).On(&kind);
}

}  // namespace

TweenHandle Play(Tween tween) {
    return World::Current().GetTweens().Play(std::move(tween));
}

Tween MoveTo(Object& object, glm::vec2 position, float seconds) {
    return Change(
        object, position, seconds, [](Object& moved) { return moved.GetRect().Position(); },
        [](Object& moved, glm::vec2 value) { moved.GetRect().SetPosition(value); });
}

Tween ResizeTo(Object& object, glm::vec2 size, float seconds) {
    return Change(
        object, size, seconds, [](Object& resized) { return resized.GetRect().Size(); },
        [](Object& resized, glm::vec2 value) { resized.GetRect().SetSize(value); });
}

Tween ScaleTo(Object& object, glm::vec2 scale, float seconds) {
    return Change(
        object, scale, seconds, [](Object& scaled) { return scaled.GetRect().Scale(); },
        [](Object& scaled, glm::vec2 value) { scaled.GetRect().SetScale(value); });
}

Tween ScaleTo(Object& object, float scale, float seconds) {
    return ScaleTo(object, glm::vec2(scale), seconds);
}

Tween TurnTo(Object& object, float degrees, float seconds) {
    return Change(
        object, degrees, seconds, [](Object& turned) { return turned.GetRect().Rotation(); },
        [](Object& turned, float value) { turned.GetRect().SetRotation(value); });
}

Tween TintTo(Graphic& graphic, Colour colour, float seconds) {
    return Change(
        graphic, colour, seconds, [](Graphic& tinted) { return tinted.GetColour(); },
        [](Graphic& tinted, const Colour& value) { tinted.SetColour(value); });
}

Tween OpacityTo(Group& group, float opacity, float seconds) {
    return Change(
        group, opacity, seconds, [](Group& faded) { return faded.Opacity(); },
        [](Group& faded, float value) { faded.SetOpacity(value); });
}

Tween MoveTo3D(Object& object, glm::vec3 position, float seconds) {
    return Change(
        object, position, seconds, [](Object& moved) { return moved.GetTransform().position; },
        [](Object& moved, glm::vec3 value) { moved.GetTransform().position = value; });
}

Tween ScaleTo3D(Object& object, glm::vec3 scale, float seconds) {
    return Change(
        object, scale, seconds, [](Object& scaled) { return scaled.GetTransform().scale; },
        [](Object& scaled, glm::vec3 value) { scaled.GetTransform().scale = value; });
}

Tween TurnTo3D(Object& object, glm::vec3 eulerDegrees, float seconds) {
    Transform turned(object);
    turned.SetEulerDegrees(eulerDegrees);
    return Change(
        object, turned.rotation, seconds, [](Object& turning) { return turning.GetTransform().rotation; },
        [](Object& turning, glm::quat value) { turning.GetTransform().rotation = value; });
}

}  // namespace engine
