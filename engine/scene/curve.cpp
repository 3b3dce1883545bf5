#include "engine/scene/curve.h"

#include <algorithm>

namespace engine {

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    const auto next = std::ranges::upper_bound(keys, time, {}, &Keyframe::time);
    if (next == keys.begin()) return next->value;
    const Keyframe& from = *(next - 1);
    if (next == keys.end()) return from.value;
    const float span = next->time - from.time, t = (time - from.time) / span;
    return from.value + (next->value - from.value) * t * t * (3 - 2 * t) +
           span * t * (1 - t) * (from.slopeOut * (1 - t) - next->slopeIn * t);
}

}  // namespace engine
