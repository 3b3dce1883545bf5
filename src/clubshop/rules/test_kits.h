#pragma once
// Small kits and users for tests.
#include "accounts/users/ostrel_user_data.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel::test {

inline std::shared_ptr<SavedataKit> MakeKit(Enums::CSPatchWorkflow workflow,
                                            WorkflowStatus status = WorkflowStatus::DEFAULT) {
    auto kit = std::make_shared<SavedataKit>();
    kit->ID = "K";
    kit->kitName = "Home";
    kit->CSPatchWorkflow = workflow;
    kit->WFStatus = status;
    return kit;
}

inline SavedataSubKit& AddSubkit(SavedataKit& kit, const std::string& id, Enums::SubkitCategory category) {
    SavedataSubKit& subkit = *kit.SubKits.emplace_back(std::make_shared<SavedataSubKit>());
    subkit.ID = subkit.subkitName = id;
    subkit.CSInfo->SubkitCategory = category;
    return subkit;
}

// Its SKU is its ID.
inline SavedataUniform& AddProduct(SavedataSubKit& subkit, const std::string& id, float price = 10) {
    SavedataUniform& uniform = *subkit.uniforms.emplace_back(std::make_shared<SavedataUniform>());
    uniform.ID = uniform.SKU = id;
    uniform.Price = price;
    return uniform;
}

inline SavedataUniformRef& AddCopy(SavedataSubKit& subkit, const std::string& id) {
    return *subkit.uniformReferences.emplace_back(std::make_shared<SavedataUniformRef>(id));
}

inline UniformAreaSaveData& AddPatch(SavedataUniform& uniform, Enums::PatchTypeEnum type, const std::string& sku,
                                     float price = 2) {
    UniformAreaSaveData& area = *uniform.areas.emplace_back(std::make_shared<UniformAreaSaveData>());
    area.areaName = "F" + std::to_string(uniform.areas.size());
    area.logoType = type;
    area.logoFileName = "logo.png";
    area.fontId = 4;
    area.fontColorId = "01";
    area.patchProcessingData->SKU = sku;
    area.patchProcessingData->price = price;
    return area;
}

inline void MakeRevision(SavedataKit& kit) {
    kit.RevisionData = std::make_shared<RevisionData>();
    kit.RevisionData->ParentID = "P";
    kit.RevisionData->RevisionNumber = 1;
}

// A direct shop with both rights to the laboratory.
inline OstrelUserData MakeUser(OstrelUserData::UserType type = OstrelUserData::UserType::Store) {
    OstrelUserData user;
    user.Type = type;
    user.StoreUserType = OstrelUserData::StoreType::Direct;
    user.LabOstrelAvailable = user.LabOstrelSupplyAvailable = true;
    return user;
}

}  // namespace ostrel::test
