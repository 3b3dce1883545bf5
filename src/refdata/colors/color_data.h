#pragma once
#include <string>

#include "engine/core/colour.h"
#include "engine/core/records/record.h"
#include "foundation/enums.h"

namespace ostrel {

// One colour of a palette. Patch records keep copies as suggestions.
struct ColorData {
    Enums::PatchColorPalette colorPalette = Enums::PatchColorPalette::OstrelColor;
    std::string pantoneId;  // the colour's id in every palette
    engine::Colour color;
    std::string hex;  // without "#"
    std::string rgb;
    bool isBrillant = false;

    const std::string& ColorID() const { return pantoneId; }

    JSON_FIELDS(colorPalette, pantoneId, color, hex, rgb, isBrillant)
};

}  // namespace ostrel
