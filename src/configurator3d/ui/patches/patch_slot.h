#pragma once
#include <string>

namespace ostrel {

// One of the logos, or texts, that an area of the shown product takes. It may be empty.
struct PatchSlot {
    std::string areaName;
    int index = 0;
};

}  // namespace ostrel
