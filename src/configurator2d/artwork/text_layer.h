#pragma once
#include "configurator2d/artwork/area_class.h"
#include "configurator2d/artwork/layer_stock.h"
#include "engine/gfx/text/lettering.h"

// Names, numbers and initials show as a sample of their kind: the real ones are not known yet.
namespace ostrel {

struct TextSample {
    std::string text;
    int fontSize = 0;  // in a picture 256 high; less where the text would not fit
    float outlineThickness = 0;
};
TextSample SampleOf(const AreaClass& area, int fontId);

// A picture with the proportions of the area. The look names the colours.
engine::Picture DrawSample(const TextSample& sample, engine::FontFace& font, const AreaClass& area,
                           engine::LetteringLook look);

// Gives an area of a text kind the sample in that font, in its colours. False, and nothing changes, without the font.
bool GenerateFontTexture(AreaClass& area, int fontId, const LayerStock& stock);

}  // namespace ostrel
