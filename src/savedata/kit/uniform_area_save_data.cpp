#include "savedata/kit/uniform_area_save_data.h"

#include <algorithm>

#include "savedata/optional_text.h"

namespace ostrel {
namespace {

bool HaveSameColors(const PatchInfoSavedata& a, const PatchInfoSavedata& b) {
    const auto isIn = [](const PatchInfoSavedata& patch) {
        return [&patch](const CSColorScrollerData& color) { return patch.ContainsColor(color); };
    };
    return std::ranges::all_of(a.usedColors, isIn(b)) && std::ranges::all_of(b.usedColors, isIn(a));
}

bool HaveSameSizes(const PatchInfoSavedata& a, const PatchInfoSavedata& b) {
    if (a.size == Enums::PatchSize::JuniorAndSenior)
        return SameText(a.widthJunior, b.widthJunior) && SameText(a.heightJunior, b.heightJunior) &&
               SameText(a.widthSenior, b.widthSenior) && SameText(a.heightSenior, b.heightSenior);
    return SameText(a.widthTagliaUnica, b.widthTagliaUnica) && SameText(a.heightTagliaUnica, b.heightTagliaUnica);
}

}  // namespace

UniformAreaSaveData::UniformAreaSaveData(std::string areaName, glm::vec2 areaPositionInScreenshot,
                                         std::string logoFileName, glm::vec3 logoPosition, glm::vec3 logoScale,
                                         glm::quat logoRotation, std::string logoNotes)
    : areaName(std::move(areaName)),
      logoPosition(logoPosition),
      logoScale(logoScale),
      logoRotation(logoRotation),
      logoFileName(std::move(logoFileName)),
      logoNotes(std::move(logoNotes)),
      areaPositionInScreenshot(areaPositionInScreenshot) {}

bool UniformAreaSaveData::IsEmpty() const {
    switch (logoType) {
        case Enums::PatchTypeEnum::logo:
            return logoFileName.empty();
        case Enums::PatchTypeEnum::text:
        case Enums::PatchTypeEnum::numbers:
        case Enums::PatchTypeEnum::initials:
            return fontId == -1;
        default:
            return true;
    }
}

bool UniformAreaSaveData::PatchProcessingDataIsEqual_IgnorePersonalizationCode(
    const PatchInfoSavedata& patchInfo) const {
    const PatchInfoSavedata& own = *patchProcessingData;
    return SameText(own.areaName, patchInfo.areaName) && SameText(own.logoFilename, patchInfo.logoFilename) &&
           own.patchApplicationType == patchInfo.patchApplicationType &&
           own.patchProcessingType == patchInfo.patchProcessingType && SameText(own.SKU, patchInfo.SKU) &&
           own.size == patchInfo.size && own.dimension == patchInfo.dimension && HaveSameSizes(own, patchInfo) &&
           own.fontID == patchInfo.fontID && SameText(own.fontColorID, patchInfo.fontColorID) &&
           own.patchColorPalette == patchInfo.patchColorPalette && HaveSameColors(own, patchInfo) &&
           own.patchOptional == patchInfo.patchOptional;
}

}  // namespace ostrel
