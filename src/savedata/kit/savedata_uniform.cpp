/*
 * Fills a uniform from a catalogue variant and answers questions about its areas, such as which
 * use a given logo or vector. The variant database and the SKU updates are looked up at the time
 * of use, and the code carries on without them if they are not there.
 */
#include "savedata/kit/savedata_uniform.h"

#include <algorithm>

#include "refdata/lookups.h"
#include "savedata/optional_text.h"

namespace ostrel {

SavedataUniform::SavedataUniform(const Ostrel2D::Model::FullVariant& variant)
    : SKU(variant.variantSKU), MD5FigurinoFront(variant.variantMD5Front), MD5FigurinoBack(variant.variantMD5Back) {
    auto* database = IVariantDatabase::Find();
    // Without a database the uniform keeps its SKU and picture hashes but has no areas.
    if (!database) return;
    for (const auto& area : database->getAreasFromSKU(SKU)) {
        areas.push_back(std::make_shared<UniformAreaSaveData>());
        areas.back()->areaName = area.AreaName;
    }
}

void SavedataUniform::ClearCSData() {
    Price = 0;
    FinalPublishPrice = 0;
    FinalPublishPriceJR = 0;
    HasJunior = false;
    VisibleInCS = false;
    // Each area gets a new patch object, so whoever still holds the old one sees no change.
    for (const auto& area : areas) area->patchProcessingData = std::make_shared<PatchInfoSavedata>();
}

void SavedataUniform::MakePicturesDue() {
    MD5FigurinoFront.clear();
    MD5FigurinoBack.clear();
}

bool SavedataUniform::IsModified() const {
    // Only a logo or a font counts as a change; font -1 means none.
    return std::ranges::any_of(areas,
                               [](const auto& area) { return !area->logoFileName.empty() || area->fontId != -1; });
}

int SavedataUniform::GetRefToLogoImage(const std::string& logoImageName) const {
    return int(std::ranges::count_if(areas, [&](const auto& area) { return area->logoFileName == logoImageName; }));
}

int SavedataUniform::GetRefToVector(const std::string& filename) const {
    // A patch without a vector is compared as an empty name, so asking for "" counts the areas
    // that have none.
    return int(std::ranges::count_if(
        areas, [&](const auto& area) { return OrEmpty(area->patchProcessingData->vectorFileName) == filename; }));
}

std::shared_ptr<UniformAreaSaveData> SavedataUniform::GetAreaByName(const std::string& areaName) const {
    for (const auto& area : areas)
        if (area->areaName == areaName) return area;
    return nullptr;
}

std::vector<std::shared_ptr<UniformAreaSaveData>> SavedataUniform::GetAreasOfType(AreaType type) const {
    std::vector<std::shared_ptr<UniformAreaSaveData>> found;
    for (const auto& area : areas)
        if (area->areaType == type) found.push_back(area);
    return found;
}

void SavedataUniform::UpdateUniformSKU() {
    if (auto* updates = ISkuUpdates::Find()) SKU = updates->GetUpdatedUniformSKU(SKU);
}

}  // namespace ostrel
