#include "patches/rules/product_advice.h"

#include <algorithm>

#include "engine/core/text/text.h"
#include "patches/rules/patch_texts.h"
#include "refdata/lookups.h"
#include "savedata/kit/savedata_uniform.h"

namespace ostrel {
namespace {

std::string CatalogueNameOr(const SavedataUniform& uniform, const std::string& otherwise) {
    auto* catalogue = IVariantDatabase::Find();
    const auto variant = catalogue ? catalogue->getFullVariantWithSKU(uniform.SKU) : std::nullopt;
    return variant && !variant->GetLocalizedName().empty() ? variant->GetLocalizedName() : otherwise;
}

}  // namespace

std::string GetProductName(const SavedataUniform& uniform) {
    if (!uniform.UserDefinedName.empty()) return uniform.UserDefinedName;
    return CatalogueNameOr(uniform, uniform.LongSkuName.empty() ? uniform.SKU : uniform.LongSkuName);
}

std::string GetCatalogueName(const SavedataUniform& uniform) {
    return CatalogueNameOr(uniform, uniform.SKU);
}

std::vector<Ostrel2D::Model::VariantArea> GetProductAreas(const std::string& productSKU) {
    auto* database = IVariantDatabase::Find();
    return database ? database->getAreasFromSKU(productSKU) : std::vector<Ostrel2D::Model::VariantArea>();
}

std::optional<Ostrel2D::Model::VariantArea> FindProductArea(const std::string& productSKU,
                                                            const std::string& areaName) {
    for (const auto& area : GetProductAreas(productSKU))
        if (area.AreaName == areaName) return area;
    return std::nullopt;
}

std::vector<std::string> GetNotRecommendedPatchProcesses(const std::string& productSKU) {
    auto* database = IVariantDatabase::Find();
    const auto variant = database ? database->getFullVariantWithSKU(productSKU) : std::nullopt;
    if (!variant || variant->variantWarning.empty() || engine::EqualIgnoringCase(variant->variantWarning, "no"))
        return {};
    return engine::Split(variant->variantWarning, "|");
}

bool CheckNotRecommendedPatchProcessForProduct(const std::string& patchSKU, const std::string& productSKU) {
    return !patchSKU.empty() && std::ranges::count(GetNotRecommendedPatchProcesses(productSKU), patchSKU) > 0;
}

void PatchSKUToReadableData::CompilePatchSKUToReadableData(const PatchProcess& process) {
    const auto add = [](std::vector<std::string>& words, auto value) {
        if (value == decltype(value)::None) return;
        if (const std::string word = NameOfChoice(value); std::ranges::count(words, word) == 0) words.push_back(word);
    };
    add(Applications, process.application);
    add(Processings, process.processing.value_or(Enums::PatchProcessingTypeEnum::None));
    add(Dimensions, process.dimension.value_or(Enums::PatchDimension::None));
}

PatchSKUToReadableData GetReadablePatchData(const std::vector<std::string>& patchSKUs) {
    PatchSKUToReadableData readable;
    for (const std::string& sku : patchSKUs)
        if (const auto process = AllPossiblePatchDescriptors().FindProcessOf(sku))
            readable.CompilePatchSKUToReadableData(*process);
    return readable;
}

}  // namespace ostrel
