#pragma once
#include <vector>

namespace engine {

// A value over time: cubic between its keys, level before the first and after the last.
struct Curve {
    struct Keyframe {
        float time = 0;
        float value = 0;
        float slopeIn = 0;
        float slopeOut = 0;
    };
    std::vector<Keyframe> keys;  // by time

    static Curve EaseInOut() { return {{{0, 0}, {1, 1}}}; }
    float At(float time) const;  // 0 without keys
};

}  // namespace engine
