#pragma once
#include <string>

#include "foundation/product_enums.h"

namespace ostrel {

// What people call an area of a catalogue product: "FRONT_SHIN" is the shin, the free area "FE0" is "Free area 1".
std::string TitleOfArea(const std::string& tag, AreaType type);

}  // namespace ostrel
