#pragma once
#include <string>

#include "engine/core/text/dates.h"
#include "engine/core/world.h"

namespace ostrel {

// Begins some log lines: 03/05/2024 07:08:09, UTC.
inline std::string LogTime() {
    return engine::ToGeneralText(engine::ToInstant(engine::World::Current().GetClock().UtcNow()));
}

}  // namespace ostrel
