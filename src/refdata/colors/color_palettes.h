#pragma once
#include <string>
#include <vector>

#include "refdata/colors/color_data.h"

namespace ostrel {

struct ColorPaletteSO {
    Enums::PatchColorPalette colorPalette = Enums::PatchColorPalette::OstrelColor;
    std::vector<ColorData> colorsList;
    // The first colour whose id is or holds that text; 0 without one.
    int FindColorIndexByColorID(const std::string& colorID) const;
    JSON_FIELDS(colorPalette, colorsList)
};

// The colours that areas with this palette code may take.
struct CustomColorPaletteSO {
    std::string paletteID;
    bool includeCustomPantonePalette = false;  // those of the custom flow, too
    std::vector<ColorData> colorsList;
    JSON_FIELDS(paletteID, includeCustomPantonePalette, colorsList)
};

// Marks that tell copies of uniforms apart.
struct SO_ColorList {
    std::vector<engine::Colour> Colors;
    JSON_FIELDS(Colors)
};

}  // namespace ostrel
