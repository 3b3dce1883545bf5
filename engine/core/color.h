#pragma once
#include "engine/core/records/record.h"

namespace engine {

// Straight alpha, 0 to 1.
struct Color {
    float r = 0;
    float g = 0;
    float b = 0;
    float a = 1;

    bool operator==(const Color&) const = default;
    JSON_FIELDS(r, g, b, a)
};

}  // namespace engine
