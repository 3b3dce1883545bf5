#pragma once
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

struct SerializedKitPatchData {
    bool patchStatusSet = false;  // true once it is stored in a kit
    std::vector<std::shared_ptr<SerializedCSPatchData>> allSerializedCSPatchData;
    JSON_FIELDS(patchStatusSet, allSerializedCSPatchData)
};

}  // namespace ostrel
