#pragma once
#include <string>
#include <vector>

#include "engine/core/colour.h"
#include "engine/core/component.h"
#include "engine/core/fields.h"

namespace ostrel {

// The colours of a patch, only to be looked at: <include file="PatchColorChips"/>. Without colours it takes no room.
class PatchColorChips : public engine::Component {
public:
    // Colour entries of either flow.
    template <class Color>
    void Show(const std::vector<Color>& colors) {
        Clear();
        for (const Color& color : colors) Add(color.pantoneID, color.color);
    }
    void Clear();
    void Add(const std::string& colorID, engine::Colour color);

private:
    UI_PARTS(engine::Template, chip);
};

// With the asterisk of the brand's brilliant colours.
std::string LabelOfColor(const std::string& colorID);

}  // namespace ostrel
