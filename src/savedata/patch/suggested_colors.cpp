#include "savedata/patch/suggested_colors.h"

#include <algorithm>

namespace ostrel {

std::vector<ColorData> FirstSuggestedColors(const std::vector<ColorData>& colors) {
    return {colors.begin(), colors.begin() + std::min<size_t>(colors.size(), 10)};
}

std::vector<ColorData> SuggestedColorsOf(const std::vector<ColorData>& colors,
                                         bool (IColorPalettes::*belongs)(const std::string&), int number) {
    std::vector<ColorData> found;
    auto* palettes = IColorPalettes::Find();
    if (!palettes) return found;
    for (const ColorData& color : colors) {
        if (number > 0 && int(found.size()) == number) break;
        if ((palettes->*belongs)(color.pantoneId)) found.push_back(color);
    }
    return found;
}

}  // namespace ostrel
