#include "savedata/patch/patch_info_savedata.h"

#include "engine/core/records/json.h"
#include "refdata/lookups.h"
#include "savedata/optional_text.h"
#include "savedata/patch/suggested_colors.h"

JSON_INSTANTIATE(ostrel::PatchInfoSavedata)

namespace ostrel {

void PatchInfoSavedata::ResetPatchInfo() {
    ResetPatchInfoFromSize();
    patchID = "";
    patchApplicationType = Enums::PatchApplicationTypeEnum::None;
    patchProcessingType = Enums::PatchProcessingTypeEnum::None;
    usedColors.clear();
    vectorFileName = "";
    originalVectorFileName = "";
    patchOptional = Enums::PatchOptional::Unknown;
    personalizationCodeJRTU = "";
    personalizationCodeSR = "";
    logoLibraryID = "";
}

void PatchInfoSavedata::ResetPatchInfoKeepData(bool keepVector, bool keepCodicePers) {
    const PatchInfoSavedata before = *this;
    ResetPatchInfo();
    if (keepVector) {
        vectorFileName = before.vectorFileName;
        originalVectorFileName = before.TryGetOriginalVectorFileName();
        logoLibraryID = before.logoLibraryID;
    }
    if (keepCodicePers) {
        personalizationCodeJRTU = before.personalizationCodeJRTU;
        personalizationCodeSR = before.personalizationCodeSR;
    }
}

void PatchInfoSavedata::ResetPatchInfoFromSize() {
    size = Enums::PatchSize::None;
    dimension = Enums::PatchDimension::None;
    fontID = -1;
    SKU = "";
    for (auto* text : {&widthJunior, &heightJunior, &widthSenior, &heightSenior, &widthTagliaUnica, &heightTagliaUnica})
        *text = "";
    fontColorID = "";
    price = 0;
    quantity = 0;
    patchColorPalette = Enums::PatchColorPalette::OstrelColor;
}

void PatchInfoSavedata::SetData(const PatchInfoSavedata& data, bool overrideFilename) {
    PatchInfoSavedata taken = data;
    taken.patchID = patchID;
    taken.areaName = areaName;
    if (!overrideFilename) taken.logoFilename = logoFilename;
    taken.originalVectorFileName = data.TryGetOriginalVectorFileName();
    *this = std::move(taken);
}

bool PatchInfoSavedata::ContainsColor(const CSColorScrollerData& colorData) const {
    return std::ranges::any_of(usedColors, [&](const auto& color) { return color.pantoneHex == colorData.pantoneHex; });
}

bool PatchInfoSavedata::ContainsColorByID(const CSColorScrollerData& colorData) const {
    return std::ranges::any_of(usedColors, [&](const auto& color) { return color.pantoneID == colorData.pantoneID; });
}

void PatchInfoSavedata::RemoveColor(const std::string& colorID) {
    std::erase_if(usedColors, [&](const auto& color) { return color.pantoneID == colorID; });
}

std::vector<ColorData> PatchInfoSavedata::GetSuggestedColors() const {
    return FirstSuggestedColors(suggestedColor);
}

std::vector<ColorData> PatchInfoSavedata::GetSuggestedOstrelColors(int number) const {
    return SuggestedColorsOf(suggestedColor, &IColorPalettes::IsOstrelColorCS, number);
}

std::vector<ColorData> PatchInfoSavedata::GetSuggestedMadeiraColors(int number) const {
    return SuggestedColorsOf(suggestedColor, &IColorPalettes::IsMadeiraColor, number);
}

std::vector<ColorData> PatchInfoSavedata::GetSuggestedPantoneCColors(int number) const {
    return SuggestedColorsOf(suggestedColor, &IColorPalettes::IsPantoneCSColor, number);
}

std::string PatchInfoSavedata::TryGetOriginalVectorFileName() const {
    const std::string original = OrEmpty(originalVectorFileName);
    return original.empty() ? OrEmpty(vectorFileName) : original;
}

}  // namespace ostrel
