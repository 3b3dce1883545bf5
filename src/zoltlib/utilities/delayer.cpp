#include "zoltlib/utilities/delayer.h"

#include "engine/core/text/numbers.h"

namespace ostrel {

using engine::Component;
using engine::Routine;
using engine::ToText;

namespace {

// Who runs it: the given component, or one on a temporary object that goes when the routine has ended.
struct Executor {
    Executor(Component* given, const std::string& name) : component(given) {
        if (given) return;
        engine::Object& root = engine::World::Current().Root();
        temporary = root.AddChild(name);
        component = temporary->Add<Delayer>();
    }
    Component* component;
    engine::Ref<engine::Object> temporary;
};

void Finish(const Delayer::Callback& callback, engine::Ref<engine::Object> temporary) {
    if (callback) callback();
    if (temporary) temporary->Destroy();
}

Routine WaitFrames(int count, Delayer::Callback callback, engine::Ref<engine::Object> temporary) {
    for (int i = 0; i < count; ++i) {
        co_await engine::NextFrame();
        co_await engine::EndOfFrame();
    }
    Finish(callback, temporary);
}

Routine WaitSeconds(float seconds, Delayer::Callback callback, engine::Ref<engine::Object> temporary) {
    co_await engine::Seconds(seconds);
    Finish(callback, temporary);
}

Routine MoveFloat(float from, float to, float seconds, std::function<void(float)> value, Delayer::Callback done,
                  engine::Ref<engine::Object> temporary) {
    const engine::Clock& clock = engine::World::Current().GetClock();
    const double start = clock.Time();
    for (;;) {
        constexpr double kRounding = 1e-6;
        const auto progress = static_cast<float>(std::min(1.0, (clock.Time() - start + kRounding) / seconds));
        const bool isFirst = clock.Time() == start;
        if (value) value(isFirst ? from : progress < 1 ? from + (to - from) * progress : to);
        if (progress >= 1) break;
        co_await engine::NextFrame();
        co_await engine::EndOfFrame();
    }
    Finish(done, temporary);
}

}  // namespace

engine::RoutineHandle Delayer::Frames(Component* executor, int count, Callback callback) {
    if (!callback) return {};
    const Executor on(executor, "_coroutine_WaitingFrames_" + ToText(count));
    return on.component->Component::Start(WaitFrames(count, std::move(callback), on.temporary));
}

engine::RoutineHandle Delayer::Seconds(Component* executor, float seconds, Callback callback) {
    if (!callback) return {};
    const Executor on(executor, "_coroutine_WaitingSeconds_" + ToText(seconds));
    return on.component->Component::Start(WaitSeconds(seconds, std::move(callback), on.temporary));
}

engine::RoutineHandle Delayer::LerpFloat(Component* executor, float from, float to, float seconds,
                                         std::function<void(float)> value, Callback done) {
    if (from == to || (!value && !done)) return {};
    if (seconds <= 0) {
        if (value) value(to);
        if (done) done();
        return {};
    }
    const Executor on(executor,
                      "_coroutine_lerpingFloat_from_" + ToText(from) + "_to_" + ToText(to) + "_in_" + ToText(seconds));
    return on.component->Component::Start(
        MoveFloat(from, to, seconds, std::move(value), std::move(done), on.temporary));
}

float Delayer::CurveEaseInOut(float time) {
    const float t = std::clamp(time, 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

}  // namespace ostrel
