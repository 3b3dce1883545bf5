#pragma once
#include <optional>
#include <set>

#include "engine/ui/input.h"

namespace engine {

// Hands touches to the input. The finger that came first also acts as the mouse, unless it only rests on the device.
class Fingers {
public:
    void Add(const Touch& touch, Input& input);

private:
    void LetRest(Input& input);
    std::optional<int> m_first;
    std::set<int> m_resting;  // until they are lifted
};

}  // namespace engine
