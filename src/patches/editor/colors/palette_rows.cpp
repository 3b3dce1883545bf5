#include "patches/editor/colors/palette_rows.h"

#include "foundation/text_catalog.h"
#include "patches/rules/patch_texts.h"
#include "refdata/colors/color_manager.h"

namespace ostrel {
namespace {

const std::vector<ColorData>& ColorsOfPalette(Enums::PatchColorPalette palette, bool isOfClubShop) {
    const ColorManager& all = *ColorManager::Self();
    if (palette == Enums::PatchColorPalette::Madeira) return all.GetColorListFromMadeiraPalette();
    if (palette == Enums::PatchColorPalette::PantoneC)
        return isOfClubShop ? all.GetColorListFromPantoneCSPalette() : all.GetColorListFromPantoneCFPalette();
    return isOfClubShop ? all.GetColorListFromOstrelCSPalette() : all.GetColorListFromOstrelCFPalette();
}

}  // namespace

std::vector<PaletteRow> ListPaletteRows(const PatchDataInfo& patch, const std::string& search) {
    std::vector<PaletteRow> rows;
    for (const Enums::PatchColorPalette palette : patch.PaletteSupported()) {
        if (search.empty()) {
            if (auto suggested = patch.SuggestedColors(palette); !suggested.empty()) {
                rows.push_back({TextOf("PATCH_COLORS_SUGGESTED", NameOfChoice(palette)), palette});
                rows.push_back({"", palette, std::move(suggested)});
            }
            rows.push_back({NameOfChoice(palette), palette});
        }
        size_t count = 0;
        for (const ColorData& color : ColorsOfPalette(palette, patch.IsOfClubShop())) {
            if (color.rgb.empty() || !engine::ContainsIgnoringCase(color.pantoneId, search)) continue;
            if (count++ % PaletteRow::kNumberOfCellsPerRow == 0) rows.push_back({"", palette});
            rows.back().colors.push_back(color);
        }
    }
    return rows;
}

}  // namespace ostrel
