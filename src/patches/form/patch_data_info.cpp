#include "patches/form/patch_data_info.h"

#include "patches/rules/patch_tables.h"

namespace ostrel {

PatchDataInfo::PatchDataInfo(std::shared_ptr<CustomPatchInfo> cfLogoInfo)
    : cfLogoInfo(std::move(cfLogoInfo)),
      paletteSupported{Palette::OstrelColor, Palette::PantoneC},
      maxColors(kDefaultMaxPatchColors) {}

PatchDataInfo::PatchDataInfo(std::shared_ptr<PatchInfoSavedata> csLogoInfo, std::vector<Palette> palettes,
                             int maxColors)
    : csLogoInfo(std::move(csLogoInfo)), paletteSupported(std::move(palettes)), maxColors(maxColors) {}

std::vector<CFColorScrollerData> PatchDataInfo::Colors() const {
    if (!csLogoInfo) return cfLogoInfo->Colors;
    return std::vector<CFColorScrollerData>(csLogoInfo->usedColors.begin(), csLogoInfo->usedColors.end());
}

std::vector<ColorData> PatchDataInfo::SuggestedColors(Palette palette) const {
    constexpr int kMost = 10;
    if (palette == Palette::OstrelColor)
        return csLogoInfo ? csLogoInfo->GetSuggestedOstrelColors(kMost) : cfLogoInfo->GetSuggestedOstrelColors(kMost);
    if (!csLogoInfo) return cfLogoInfo->GetSuggestedPantoneCColors(kMost);
    return palette == Palette::Madeira ? csLogoInfo->GetSuggestedMadeiraColors(kMost)
                                       : csLogoInfo->GetSuggestedPantoneCColors(kMost);
}

void PatchDataInfo::SetColorLogo(const CFColorScrollerData& color, Palette currentPalette) {
    if (csLogoInfo) {
        csLogoInfo->usedColors.emplace_back(color);
    } else {
        cfLogoInfo->AddColor(color);
        cfLogoInfo->SetColorPalette(currentPalette);
    }
}

void PatchDataInfo::RemoveColorLogo(const std::string& colorID) {
    csLogoInfo ? csLogoInfo->RemoveColor(colorID) : cfLogoInfo->RemoveColor(colorID);
}

void PatchDataInfo::ReplaceColorLogo(size_t index, const CFColorScrollerData& color) {
    if (csLogoInfo)
        csLogoInfo->usedColors.at(index) = CSColorScrollerData(color);
    else
        cfLogoInfo->Colors.at(index) = color;
}

}  // namespace ostrel
