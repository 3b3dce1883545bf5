/*
 * Builds a uniform's area from its placement and logo, tells whether it holds anything, and
 * compares its patch with another one. What makes an area empty depends on its type.
 */
#include "savedata/kit/uniform_area_save_data.h"

#include "savedata/kit/patch_look.h"
#include "savedata/optional_text.h"

namespace ostrel {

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
            // Only -1 means no font, as 0 is a valid one. A logo file name left on such an area
            // has no say.
            return fontId == -1;
        default:
            return true;
    }
}

bool UniformAreaSaveData::PatchProcessingDataIsEqual_IgnorePersonalizationCode(
    const PatchInfoSavedata& patchInfo) const {
    const PatchInfoSavedata& own = *patchProcessingData;
    // Area name, SKU and the optional flag are compared here, the appearance in HasSameLook. SKUs
    // "P1" and "P2" make the patches differ even if they look alike.
    return SameText(own.areaName, patchInfo.areaName) && SameText(own.SKU, patchInfo.SKU) &&
           own.patchOptional == patchInfo.patchOptional && HasSameLook(own, patchInfo);
}

}  // namespace ostrel
