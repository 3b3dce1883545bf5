#pragma once
#include <string>

#include "engine/core/text/dates.h"

namespace ostrel {

engine::Instant UtcNow();
std::string GetCurrentUTCTimeString();     // as saves hold dates: 2024-03-05T07:08:09.1234567Z
std::string GetCurrentUTCTimeLogFormat();  // 03/05/2024 07:08:09
double WorkMilliseconds();                 // for time slices

}  // namespace ostrel
