#include "savedata/save_clock.h"

#include "engine/core/world.h"

namespace ostrel {
namespace {

// Records are also made before the world and after it.
const engine::Clock& CurrentClock() {
    static const engine::Clock own;
    auto* world = engine::World::CurrentOrNull();
    return world ? world->GetClock() : own;
}

}  // namespace

engine::Instant UtcNow() {
    return engine::ToInstant(CurrentClock().UtcNow());
}
std::string GetCurrentUTCTimeString() {
    return engine::ToUtcText(UtcNow());
}
std::string GetCurrentUTCTimeLogFormat() {
    return engine::ToGeneralText(UtcNow());
}
double WorkMilliseconds() {
    return CurrentClock().WorkMilliseconds();
}

}  // namespace ostrel
