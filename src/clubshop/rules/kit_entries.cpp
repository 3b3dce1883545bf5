#include "clubshop/rules/kit_entries.h"

#include "refdata/lookups.h"

namespace ostrel {

namespace {

std::string CatalogueNameOr(const SavedataUniform& uniform, const std::string& otherwise) {
    auto* catalogue = IVariantDatabase::Find();
    const auto variant = catalogue ? catalogue->getFullVariantWithSKU(uniform.SKU) : std::nullopt;
    return variant ? variant->GetLocalizedName() : otherwise;
}

}  // namespace

std::vector<KitEntry> GetEntries(const SavedataKit& kit, const std::shared_ptr<SavedataSubKit>& subkit) {
    std::vector<KitEntry> entries;
    for (const auto& uniform : subkit->uniforms) entries.push_back({subkit, uniform, nullptr});
    for (const auto& reference : subkit->uniformReferences)
        if (const auto uniform = kit.GetUniformByID(reference->ID)) entries.push_back({subkit, uniform, reference});
    return entries;
}

std::map<std::string, int> NumberCopiedProducts(const SavedataKit& kit) {
    std::map<std::string, int> numbers;
    for (const auto& reference : kit.GetAllUniformRefs()) numbers.emplace(reference->ID, int(numbers.size()));
    return numbers;
}

std::string GetProductName(const SavedataUniform& uniform) {
    if (!uniform.UserDefinedName.empty()) return uniform.UserDefinedName;
    return CatalogueNameOr(uniform, uniform.LongSkuName.empty() ? uniform.SKU : uniform.LongSkuName);
}

std::string GetCatalogueName(const SavedataUniform& uniform) {
    return CatalogueNameOr(uniform, uniform.SKU);
}

}  // namespace ostrel
