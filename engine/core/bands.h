#pragma once
#include <functional>

namespace engine {

// Shares out `count` rows among all processors, and returns when each has been part of one band.
void InBands(int count, const std::function<void(int begin, int end)>& work);

}  // namespace engine
