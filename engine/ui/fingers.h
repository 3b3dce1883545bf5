#pragma once
#include <optional>

#include "engine/ui/input.h"

namespace engine {

// Hands touches to the input. The finger that came first also acts as the mouse.
class Fingers {
public:
    void Add(const Touch& touch, Input& input);

private:
    std::optional<int> m_first;
};

}  // namespace engine
