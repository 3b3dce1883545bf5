#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <string>

#include "foundation/product_enums.h"
#include "savedata/patch/patch_info_savedata.h"

namespace ostrel {

// One decoration area of a kit's product, with what stands on it.
struct UniformAreaSaveData {
    std::string areaName;
    Enums::PatchTypeEnum logoType = Enums::PatchTypeEnum::logo;
    glm::vec3 logoPosition{0, 0, 0};
    glm::vec3 logoScale{0, 0, 0};
    glm::quat logoRotation{0, 0, 0, 0};
    std::string logoFileName;
    bool originFromVector = false;
    bool originFromLogoLibrary = false;
    std::string vectorFileName;
    std::string originalVectorFileName;
    std::string logoNotes;
    int fontId = -1;  // -1: none
    std::string fontColorId;
    std::string fontOutlineId;
    ostrel::AreaType areaType = ostrel::AreaType::Variant;
    glm::vec2 areaPositionInScreenshot{0, 0};
    std::shared_ptr<PatchInfoSavedata> patchProcessingData = std::make_shared<PatchInfoSavedata>();

    UniformAreaSaveData() = default;
    UniformAreaSaveData(std::string areaName, glm::vec2 areaPositionInScreenshot, std::string logoFileName,
                        glm::vec3 logoPosition, glm::vec3 logoScale, glm::quat logoRotation, std::string logoNotes);

    const std::string& Identity() const { return areaName; }
    bool IsEmpty() const;
    bool PatchProcessingDataIsEqual_IgnorePersonalizationCode(const PatchInfoSavedata& patchInfo) const;
    const std::string& TryGetOriginalVectorFileName() const {
        return originalVectorFileName.empty() ? vectorFileName : originalVectorFileName;
    }

    JSON_FIELDS(areaName, logoType, logoPosition, logoScale, logoRotation, logoFileName, originFromVector,
                originFromLogoLibrary, vectorFileName, originalVectorFileName, logoNotes, fontId, fontColorId,
                fontOutlineId, areaType, areaPositionInScreenshot, patchProcessingData)
};

}  // namespace ostrel
