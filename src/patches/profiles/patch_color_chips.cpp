#include "patches/profiles/patch_color_chips.h"

#include "engine/ui/controls/label.h"
#include "engine/ui/controls/shape.h"
#include "refdata/colors/color_manager.h"

namespace ostrel {

std::string LabelOfColor(const std::string& colorID) {
    const auto* palettes = ColorManager::Self();
    const ColorData* color = palettes ? palettes->GetOstrelCFColorByID(colorID) : nullptr;
    return color && color->isBrillant ? colorID + "*" : colorID;
}

void PatchColorChips::Clear() {
    GetObject().DestroyChildren();
    GetObject().SetActive(false);
}

void PatchColorChips::Add(const std::string& colorID, engine::Colour color) {
    GetObject().SetActive(true);
    engine::Object& made = *engine::Instantiate(*chip, GetObject());
    color.a = 1;
    made.Find("color")->Get<engine::Shape>()->SetColour(color);
    made.Find("colorId")->Get<engine::Label>()->SetText(LabelOfColor(colorID));
}

}  // namespace ostrel
