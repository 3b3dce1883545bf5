#pragma once
#include <functional>

#include "engine/core/component.h"

namespace ostrel {

// Calls back after frames or seconds, on a component that it ends with; without one, on an object of its own.
// An absent callback starts nothing.
class Delayer : public engine::Component {
public:
    using Callback = std::function<void()>;

    // A frame counts when it has been drawn. Less than one calls back inside the call.
    static engine::RoutineHandle Frames(engine::Component* executor, int count, Callback callback);
    // Game time; never inside the call.
    static engine::RoutineHandle Seconds(engine::Component* executor, float seconds, Callback callback);
    // Moves a number evenly; the first value arrives inside the call.
    static engine::RoutineHandle LerpFloat(engine::Component* executor, float from, float to, float seconds,
                                           std::function<void(float)> value, Callback done = {});

    // 0 to 1, slow at both ends.
    static float CurveEaseInOut(float time);
};

}  // namespace ostrel
