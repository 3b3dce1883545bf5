#include "store/club_colors.h"

#include "refdata/colors/color_manager.h"

namespace ostrel {

void ClubColor::Show(const std::string& colorNumber, const std::string& hex) {
    const auto colour = engine::Colour::FromHex("#" + hex);
    swatch->GetObject().SetActive(colour.has_value());
    if (!colour) return;
    swatch->SetColour(*colour);
    number->SetText(colorNumber);
    number->SetColour(ColorManager::GetTextColor(*colour));
}

}  // namespace ostrel
