#include "savedata/kit/patch_look.h"

#include <algorithm>

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "savedata/optional_text.h"

namespace ostrel {
namespace {

// One that was never noted tells nothing.
bool IsOther(const std::optional<std::string>& color, const std::optional<std::string>& former) {
    return !OrEmpty(color).empty() && !OrEmpty(former).empty() && color != former;
}

}  // namespace

bool IsSamePalette(Enums::PatchColorPalette a, Enums::PatchColorPalette b) {
    constexpr auto kOfVectorFile = Enums::PatchColorPalette::UseVectorFileColors;
    return (a == kOfVectorFile) == (b == kOfVectorFile);
}

bool IsSameSize(const std::optional<std::string>& a, const std::optional<std::string>& b) {
    const auto read = [](const std::optional<std::string>& size) {
        return engine::ParseFloat(engine::Replace(OrEmpty(size), ",", "."));
    };
    return SameText(a, b) || (read(a) && read(a) == read(b));
}

bool HasSameSizes(const PatchInfoSavedata& a, const PatchInfoSavedata& b) {
    if (a.size != b.size || a.dimension != b.dimension) return false;
    if (a.size == Enums::PatchSize::JuniorAndSenior)
        return IsSameSize(a.widthJunior, b.widthJunior) && IsSameSize(a.heightJunior, b.heightJunior) &&
               IsSameSize(a.widthSenior, b.widthSenior) && IsSameSize(a.heightSenior, b.heightSenior);
    return IsSameSize(a.widthTagliaUnica, b.widthTagliaUnica) && IsSameSize(a.heightTagliaUnica, b.heightTagliaUnica);
}

bool HasSameColors(const PatchInfoSavedata& a, const PatchInfoSavedata& b) {
    const auto isIn = [](const PatchInfoSavedata& patch) {
        return [&patch](const CSColorScrollerData& color) { return patch.ContainsColor(color); };
    };
    return std::ranges::all_of(a.usedColors, isIn(b)) && std::ranges::all_of(b.usedColors, isIn(a));
}

bool IsSameOutline(const std::string& a, const std::string& b) {
    return a == b;
}

bool MayBeSameOutline(const std::string& a, const std::string& b) {
    return !IsOther(a, b);
}

bool IsOutlineAsSubmitted(const std::string& submitted, const std::string& now) {
    return submitted.empty() || submitted == now;
}

bool HasSameLook(const PatchInfoSavedata& a, const PatchInfoSavedata& b) {
    return SameText(a.logoFilename, b.logoFilename) && SameText(a.vectorFileName, b.vectorFileName) &&
           a.patchApplicationType == b.patchApplicationType && a.patchProcessingType == b.patchProcessingType &&
           HasSameSizes(a, b) && HasSameColors(a, b) && IsSamePalette(a.patchColorPalette, b.patchColorPalette) &&
           a.fontID == b.fontID && !IsOther(a.fontColorID, b.fontColorID);
}

void ChangeLook(UniformAreaSaveData& area, UniformAreaSaveData shown) {
    const auto patch = area.patchProcessingData;
    const bool isLogo = shown.logoType == Enums::PatchTypeEnum::logo;
    // The same picture can come from two drawings.
    const bool hasOtherLogo =
        shown.logoFileName != OrEmpty(patch->logoFilename) || shown.vectorFileName != area.vectorFileName;
    if (shown.IsEmpty()) {
        shown.patchProcessingData = std::make_shared<PatchInfoSavedata>();
    } else if (shown.logoType == area.logoType && !(isLogo && hasOtherLogo)) {
        shown.patchProcessingData = patch;
        if (!isLogo && (shown.fontId != patch->fontID || IsOther(shown.fontColorId, patch->fontColorID) ||
                        !MayBeSameOutline(shown.fontOutlineId, area.fontOutlineId)))
            patch->personalizationCodeJRTU = patch->personalizationCodeSR = "";
    }
    area = std::move(shown);
}

void LetCodesGo(PatchInfoSavedata& patch, const PatchInfoSavedata& former) {
    if (!HasSameLook(patch, former)) patch.personalizationCodeJRTU = patch.personalizationCodeSR = "";
}

}  // namespace ostrel
