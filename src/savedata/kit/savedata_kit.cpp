#include "savedata/kit/savedata_kit.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "foundation/configuration/app_config.h"
#include "foundation/not_implemented.h"
#include "foundation/text_catalog.h"
#include "refdata/lookups.h"
#include "savedata/kit/forbidden_areas.h"

JSON_INSTANTIATE_SHARED(ostrel::SavedataKit)

namespace ostrel {

SavedataKit::SavedataKit() {
    savedataVersion = AppConfig::Self().savedataVersion_kit;
    Code = kNoCode;
}

void SavedataKit::OverrideData(const SavedataKit& newer) {
    engine::json::Update(*this, newer);
    outdatedType.clear();
}

void SavedataKit::SetDetail(const std::string&) {
    throw NotImplemented("a kit has no detail");
}
std::string SavedataKit::GetDetail() const {
    throw NotImplemented("a kit has no detail");
}

void SavedataKit::SetPatchInfosOnSubmit(std::shared_ptr<SerializedKitPatchData> patches) {
    engine::Log("<color=orange> Set Patch Infos on Submit </color>");
    patches->patchStatusSet = true;
    SerializedPatchDataOnSubmit = std::move(patches);
}

std::vector<std::shared_ptr<SavedataSubKit>> SavedataKit::GetAllSubkits() const {
    std::vector<std::shared_ptr<SavedataSubKit>> subkits;
    if (defaultSubkit) subkits.push_back(defaultSubkit);
    subkits.insert(subkits.end(), SubKits.begin(), SubKits.end());
    return subkits;
}

std::shared_ptr<SavedataSubKit> SavedataKit::GetSubkitByID(const std::string& subkitID) const {
    for (const auto& subkit : GetAllSubkits())
        if (subkit->ID == subkitID) return subkit;
    return nullptr;
}

std::vector<std::shared_ptr<SavedataUniform>> SavedataKit::GetAllUniforms() const {
    std::vector<std::shared_ptr<SavedataUniform>> uniforms;
    for (const auto& subkit : GetAllSubkits())
        uniforms.insert(uniforms.end(), subkit->uniforms.begin(), subkit->uniforms.end());
    return uniforms;
}

std::vector<std::shared_ptr<SavedataUniformRef>> SavedataKit::GetAllUniformRefs() const {
    std::vector<std::shared_ptr<SavedataUniformRef>> references;
    for (const auto& subkit : GetAllSubkits())
        references.insert(references.end(), subkit->uniformReferences.begin(), subkit->uniformReferences.end());
    return references;
}

std::vector<std::shared_ptr<UniformAreaSaveData>> SavedataKit::GetAllAreas() const {
    std::vector<std::shared_ptr<UniformAreaSaveData>> areas;
    for (const auto& uniform : GetAllUniforms())
        areas.insert(areas.end(), uniform->areas.begin(), uniform->areas.end());
    return areas;
}

std::shared_ptr<SavedataUniform> SavedataKit::GetUniformByID(const std::string& id) const {
    for (const auto& uniform : GetAllUniforms())
        if (uniform->ID == id) return uniform;
    return nullptr;
}

bool SavedataKit::IsUniformSKUPresentInKit(const std::string& sku) const {
    return std::ranges::any_of(GetAllUniforms(), [&](const auto& uniform) { return uniform->SKU == sku; });
}

bool SavedataKit::KitContainsReferencesToThisUniform(const SavedataUniform& uniform) const {
    return std::ranges::any_of(GetAllUniformRefs(), [&](const auto& reference) { return reference->ID == uniform.ID; });
}

std::string SavedataKit::GetSubkitNameByUniformID(const std::string& uniformID) const {
    for (const auto& subkit : GetAllSubkits())
        if (subkit->ContainsUniformID(uniformID)) return subkit->subkitName;
    return {};
}

int SavedataKit::KitProductsCount() const {
    return int(GetAllUniforms().size());
}

std::vector<int> SavedataKit::GetAllKitFontType(Enums::PatchProcessingTypeEnum type) const {
    Enums::PatchTypeEnum wanted;
    switch (type) {
        case Enums::PatchProcessingTypeEnum::Number:
            wanted = Enums::PatchTypeEnum::numbers;
            break;
        case Enums::PatchProcessingTypeEnum::Initial:
            wanted = Enums::PatchTypeEnum::initials;
            break;
        case Enums::PatchProcessingTypeEnum::Name:
            wanted = Enums::PatchTypeEnum::text;
            break;
        default:
            return {};
    }
    std::vector<int> fonts;
    for (const auto& area : StandingPatches(*this))
        if (area->logoType == wanted) fonts.push_back(area->fontId);
    return fonts;
}

bool SavedataKit::KitContainsFreeCustomizationAreas() const {
    return std::ranges::any_of(GetAllAreas(), [](const auto& area) { return area->areaType == AreaType::FreeArea; });
}

bool SavedataKit::KitContainsFreeCustomizationAreasLab() const {
    return freeCustomizationLabEnabled && std::ranges::any_of(GetAllAreas(), [](const auto& area) {
               return area->areaType == AreaType::FreeAreaLab && !area->IsEmpty();
           });
}

bool SavedataKit::KitContainsNamePatch() const {
    return std::ranges::any_of(StandingPatches(*this),
                               [](const auto& area) { return area->logoType == Enums::PatchTypeEnum::text; });
}

std::string SavedataKit::GetSideFromAreaID(const std::string& areaID) const {
    switch (areaID.empty() ? '\0' : areaID.front()) {
        case 'b':
        case 'B':
            return TextOf("SHIRT_BACK");
        case 'f':
        case 'F':
            return TextOf("SHIRT_FRONT");
        case 'l':
        case 'L':
            return TextOf("LEFT_SLEEVE");
        case 'r':
        case 'R':
            return TextOf("RIGHT_SLEEVE");
        default:
            return "UNKNOWN";
    }
}

void SavedataKit::TakeVariant(SavedataUniform& uniform, const Ostrel2D::Model::FullVariant& variant) {
    uniform.SKU = variant.variantSKU;
    // Colours and the digests of the catalogue's pictures come anew with the name.
    uniform.LongSkuName.clear();
    PopulateInfoFromVariant();
}

void SavedataKit::PopulateInfoFromVariant() {
    auto* database = IVariantDatabase::Find();
    if (!database) return;
    for (const auto& uniform : GetAllUniforms()) {
        if (!uniform->LongSkuName.empty()) continue;
        const auto variant = database->getFullVariantWithSKU(uniform->SKU);
        if (!variant) continue;
        uniform->LongSkuName = variant->variantNameIT;
        uniform->LegacyCategory = variant->variantLegacyCategory;
        uniform->C1 = variant->variantColor1Code;
        uniform->C2 = variant->variantColor2Code;
        uniform->C3 = variant->variantColor3Code;
        uniform->MD5FigurinoFront = variant->variantMD5Front;
        uniform->MD5FigurinoBack = variant->variantMD5Back;
    }
}

}  // namespace ostrel
