#pragma once
#include <functional>

#include "engine/core/world.h"

namespace ostrel {

// Work handed over to the main thread, from any thread: it runs in the next frame, in order.
class DoOnMainThread {
public:
    static void AddAction(std::function<void()> action) { engine::World::Current().Post(std::move(action)); }
};

}  // namespace ostrel
