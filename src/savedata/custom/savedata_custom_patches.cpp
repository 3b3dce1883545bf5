#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/configuration/app_config.h"
#include "savedata/custom/savedata_custom.h"
#include "savedata/custom/savedata_custom_fields.h"

// The patch areas and patches of a custom.
namespace ostrel {
namespace {

using Patches = std::vector<std::shared_ptr<CustomPatchInfo>>;

template <class Predicate>
Patches Where(Patches patches, const Predicate& predicate) {
    std::erase_if(patches, [&](const auto& patch) { return !predicate(*patch); });
    return patches;
}

bool IsLogo(const CustomPatchInfo& patch) {
    return patch.LogoType == Enums::PatchTypeEnum::logo;
}
bool IsText(const CustomPatchInfo& patch) {
    return patch.LogoType == Enums::PatchTypeEnum::text;
}

}  // namespace

std::vector<std::string>& SavedataCustom::GetAreaPatchNames(CustomProductType productType) {
    const auto* fields = FieldsOf(productType);
    if (fields && fields->takesPatches) return this->*fields->patchAreas;
    static std::vector<std::string> nobodys;
    nobodys.clear();
    return nobodys;
}

std::vector<std::string> SavedataCustom::CopyAreaPatchNames(CustomProductType productType) const {
    const auto* fields = FieldsOf(productType);
    return fields && fields->takesPatches ? this->*fields->patchAreas : std::vector<std::string>();
}

void SavedataCustom::AddAreaPatches(CustomProductType productType, const std::vector<std::string>& areaNames) {
    GetAreaPatchNames(productType) = std::vector(areaNames);
}

void SavedataCustom::AddAreaPatch(CustomProductType productType, const std::string& name) {
    GetAreaPatchNames(productType).push_back(name);
}

void SavedataCustom::RemoveAreaPatch(CustomProductType productType, const std::string& name) {
    auto& names = GetAreaPatchNames(productType);
    const auto found = std::ranges::find(names, name);
    if (found != names.end()) names.erase(found);
}

void SavedataCustom::AddPatch(CustomProductType productType, const std::shared_ptr<CustomPatchInfo>& patch) {
    if (!patch) return engine::Log("ERROR - patch is null");
    const auto product = GetProductInfo(productType);
    if (!product)
        return engine::LogError(
            engine::Format("Caught NullRef Exception in AddCustomPatchInfo. ProductInfo of type {0} is null",
                           engine::MemberName(productType)));
    if (const auto own = product->GetPatchInfoByID(patch->ID))
        own->UpdateCustomPatchInfo(patch.get());
    else
        product->AddLogoInfo(patch);
}

void SavedataCustom::UpdatePatch(CustomProductType productType, const std::shared_ptr<CustomPatchInfo>& patch) {
    if (!patch) return engine::Log("ERROR - patch is null");
    const auto product = GetProductInfo(productType);
    const auto own = product ? product->GetPatchInfoByID(patch->ID) : nullptr;
    if (!own) return engine::Log("ERROR - there is no CustomPatch with same ID");
    own->UpdateCustomPatchInfo(patch.get());
}

void SavedataCustom::RemovePatch(CustomProductType productType, const std::shared_ptr<CustomPatchInfo>& patch) {
    if (!patch) return engine::Log("ERROR - patch is null");
    if (const auto product = GetProductInfo(productType)) product->RemovePatchInfoByID(patch->ID);
}

Patches SavedataCustom::GetAllPatches(CustomProductType productType) const {
    if (const auto product = GetProductInfo(productType)) return product->LogoInfos;
    engine::Log("ERROR - Product Info is NULL");
    return {};
}

Patches SavedataCustom::GetAllPatchesByAreaName(CustomProductType productType, const std::string& patchAreaName) const {
    return Where(GetAllPatches(productType), [&](const CustomPatchInfo& patch) {
        return patch.AreaName == patchAreaName && (IsLogo(patch) || IsText(patch));
    });
}

Patches SavedataCustom::GetAllPatchLogos(CustomProductType productType, const std::string& patchAreaName) const {
    Patches logos;
    for (const CustomProductType type : kCustomProducts) {
        const bool wanted = productType == CustomProductType::NONE ? HasProduct(type) : productType == type;
        const auto product = wanted ? GetProductInfo(type) : nullptr;
        if (!product) continue;
        for (const auto& patch : product->LogoInfos)
            if (IsLogo(*patch) && (patchAreaName.empty() || patch->AreaName == patchAreaName)) logos.push_back(patch);
    }
    return logos;
}

Patches SavedataCustom::GetAllPatchTexts(CustomProductType productType, const std::string& patchAreaName) const {
    return Where(GetAllPatchTexts(productType),
                 [&](const CustomPatchInfo& patch) { return patch.AreaName == patchAreaName; });
}

Patches SavedataCustom::GetAllPatchTexts(CustomProductType productType) const {
    return Where(GetAllPatches(productType), [](const CustomPatchInfo& patch) { return IsText(patch); });
}

std::shared_ptr<CustomPatchInfo> SavedataCustom::GetPatchLogo(CustomProductType productType,
                                                              const std::string& patchID) const {
    if (patchID.empty()) {
        engine::Log("ERROR - AreaName cant be null or empty");
        return nullptr;
    }
    const auto product = GetProductInfo(productType);
    auto patch = product ? product->GetPatchInfoByID(patchID) : nullptr;
    if (product && !patch) engine::Log("ERROR - Custom logo info is null");
    return patch;
}

std::shared_ptr<CustomPatchInfo> SavedataCustom::GetPatchText(CustomProductType productType,
                                                              const std::string& patchID) const {
    return GetPatchLogo(productType, patchID);
}

bool SavedataCustom::IsPatchArea(CustomProductType productType, const std::string& patchAreaName) const {
    if (patchAreaName.empty()) {
        engine::Log("ERROR - AreaName cant be null or empty");
        return false;
    }
    if (std::ranges::count(CopyAreaPatchNames(productType), patchAreaName) > 0) return true;
    engine::Log("ERROR - AreaName in not present in savedata product area names list");
    return false;
}

bool SavedataCustom::PatchAreaContainsLogos(CustomProductType productType, const std::string& patchAreaName) const {
    return IsPatchArea(productType, patchAreaName) && !GetAllPatchLogos(productType, patchAreaName).empty();
}

bool SavedataCustom::PatchAreaContainsTexts(CustomProductType productType, const std::string& patchAreaName) const {
    return IsPatchArea(productType, patchAreaName) && !GetAllPatchTexts(productType, patchAreaName).empty();
}

int SavedataCustom::GetPatchLogoTypeAppliedCount(CustomProductType productType) const {
    int count = 0;
    for (const std::string& name : CopyAreaPatchNames(productType))
        if (!engine::Contains(engine::ToLower(name), AppConfig::Self().customConfiguratorIgnoreMaxLogosAreaName))
            count += int(GetAllPatchLogos(productType, name).size());
    return count;
}

void SavedataCustom::CleanOldCustomFlowInfoWithNoCompatibleArea() {
    if (!CustomFlowInfo) return;
    for (const auto& product : CustomFlowInfo->ProductInfos) {
        const auto* fields = FieldsOf(product->ProductType);
        if (!fields || !fields->takesPatches) continue;
        std::erase_if(product->LogoInfos, [&](const auto& patch) {
            return std::ranges::count(this->*fields->patchAreas, patch->AreaName) == 0;
        });
    }
}

}  // namespace ostrel
