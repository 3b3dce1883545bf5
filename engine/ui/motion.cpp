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

}  // namespace engine
