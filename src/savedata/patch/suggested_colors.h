#pragma once
#include <string>
#include <vector>

#include "refdata/colors/color_data.h"
#include "refdata/lookups.h"

namespace ostrel {

// What a patch shows of the colours that the vector conversion suggested.
std::vector<ColorData> FirstSuggestedColors(const std::vector<ColorData>& colors);
// The first `number` that belong to a palette; 0 or less: all of them.
std::vector<ColorData> SuggestedColorsOf(const std::vector<ColorData>& colors,
                                         bool (IColorPalettes::*belongs)(const std::string&), int number);

}  // namespace ostrel
