#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "foundation/product_enums.h"
#include "savedata/patch/patch_info_savedata.h"

// The patches of a kit as they were when it was handed to the laboratory.
namespace ostrel {

struct UniformAreaPairing {
    std::string uniformID;
    std::vector<std::string> areas;
    JSON_FIELDS(uniformID, areas)
};

struct SerializedCSPatchData {
    std::shared_ptr<PatchInfoSavedata> patchInfo = std::make_shared<PatchInfoSavedata>();
    Enums::PatchTypeEnum areaLogoType = Enums::PatchTypeEnum::logo;
    ostrel::AreaType areaType = ostrel::AreaType::Variant;
    std::vector<UniformAreaPairing> uniformAreaPairings;

    bool ContainsUniformAreaPairing(const std::string& uniformId, const std::string& areaName) const;
    JSON_FIELDS(patchInfo, areaLogoType, areaType, uniformAreaPairings)
};

// What an area has for itself, whichever patch stands there.
struct SubmittedLayer {
    std::string areaName;
    glm::vec3 logoPosition{0, 0, 0};
    glm::vec3 logoScale{0, 0, 0};
    glm::quat logoRotation{0, 0, 0, 0};
    std::string logoNotes;
    std::string fontOutlineId;
    JSON_FIELDS(areaName, logoPosition, logoScale, logoRotation, logoNotes, fontOutlineId)
};

struct SubmittedProduct {
    std::string uniformID;
    std::string SKU;
    std::vector<SubmittedLayer> layers;
    JSON_FIELDS(uniformID, SKU, layers)
};

struct SerializedKitPatchData {
    bool patchStatusSet = false;  // true once it is stored in a kit
    std::vector<std::shared_ptr<SerializedCSPatchData>> allSerializedCSPatchData;
    std::vector<SubmittedProduct> products;  // none in what earlier versions have submitted

    const SubmittedProduct* FindProduct(const std::string& uniformID) const;
    const SubmittedLayer* FindLayer(const std::string& uniformID, const std::string& areaName) const;
    JSON_FIELDS(patchStatusSet, allSerializedCSPatchData, products)
};

}  // namespace ostrel
