#pragma once
#include <memory>
#include <vector>

#include "savedata/patch/custom_patch_info.h"
#include "savedata/patch/patch_info_savedata.h"

namespace ostrel {

// The colours of the patch that is being edited, as the colour picker sees them in either flow. Changes go into the
// record at once; duplicates and the maximum are the picker's business.
class PatchDataInfo {
public:
    using Palette = Enums::PatchColorPalette;

    explicit PatchDataInfo(std::shared_ptr<CustomPatchInfo> cfLogoInfo);
    PatchDataInfo(std::shared_ptr<PatchInfoSavedata> csLogoInfo, std::vector<Palette> palettes, int maxColors);

    bool IsOfClubShop() const { return csLogoInfo != nullptr; }
    const std::vector<Palette>& PaletteSupported() const { return paletteSupported; }
    int MaxColors() const { return maxColors; }
    Palette ColorPalette() const { return csLogoInfo ? csLogoInfo->patchColorPalette : cfLogoInfo->ColorPalette; }
    std::vector<CFColorScrollerData> Colors() const;
    std::vector<ColorData> SuggestedColors(Palette palette) const;  // found in the vector file; 10 at most

    // The custom flow records the palette under which a colour was added.
    void SetColorLogo(const CFColorScrollerData& color, Palette currentPalette);
    void RemoveColorLogo(const std::string& colorID);
    void ReplaceColorLogo(size_t index, const CFColorScrollerData& color);

private:
    std::shared_ptr<CustomPatchInfo> cfLogoInfo;
    std::shared_ptr<PatchInfoSavedata> csLogoInfo;
    std::vector<Palette> paletteSupported;
    int maxColors;
};

}  // namespace ostrel
