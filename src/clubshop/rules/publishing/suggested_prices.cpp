#include "clubshop/rules/publishing/suggested_prices.h"

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "savedata/kit/forbidden_areas.h"
#include "savedata/kit/savedata_kit.h"
#include "savedata/optional_text.h"
#include "savedata/save_clock.h"

namespace ostrel {

namespace {

std::vector<SuggestedPriceRequestPatch> PatchesToPrice(const SavedataKit& kit, const SavedataUniform& uniform) {
    std::vector<SuggestedPriceRequestPatch> patches;
    for (const auto& area : StandingPatches(kit, uniform)) {
        const PatchInfoSavedata& patch = *area->patchProcessingData;
        if (OrEmpty(patch.SKU).empty()) continue;
        const bool isOptional = patch.patchOptional == Enums::PatchOptional::Yes;
        const bool isLogo = area->logoType == Enums::PatchTypeEnum::logo;
        if (isOptional && isLogo) engine::LogError("Patch is LOGO and OPTIONAL - ERROR. Set patch to Optional=False");
        patches.push_back({*patch.SKU, isOptional && !isLogo});
    }
    return patches;
}

SuggestedPriceRequestProduct ProductToPrice(const SavedataKit& kit, const SavedataUniform& uniform) {
    using Category = Enums::SubkitCategory;
    SuggestedPriceRequestProduct product{uniform.ID, {}, uniform.SKU, {}, PatchesToPrice(kit, uniform)};
    std::optional<Category> soldAs;
    for (const auto& subkit : kit.SubKits) {
        const Category category = subkit->GetCSSubkitCategory();
        const int count = subkit->GetTotalEntriesForUniformID(uniform.ID);
        if (count == 0 || category == Category::NONE) continue;
        if (category == Category::KIT)
            product.kit_data.push_back({subkit->ID, count});
        else if (!soldAs)
            soldAs = category;
        else if (soldAs != category)
            engine::LogError("Product is present in more than 1 subkit category, excluding DOZU");
    }
    product.category = SavedataSubKit::GetCSSubkitCategoryID(soldAs.value_or(Category::KIT_TOPUP));
    return product;
}

const SuggestedPriceResponseData* FindSuggestion(const std::map<std::string, SuggestedPriceResponseData>& table,
                                                 const std::string& id) {
    const auto found = table.find(id);
    if (found != table.end()) return &found->second;
    engine::LogError("No suggested price for " + id);
    return nullptr;
}

}  // namespace

SuggestedPricesRequestBody MakeSuggestedPricesRequest(const std::string& clubID, const SavedataKit& kit) {
    SuggestedPriceRequestPayload payload{clubID, {}};
    std::set<std::string> listed;
    for (const auto& uniform : kit.GetAllUniforms())
        if (listed.insert(uniform->ID).second) payload.data.push_back(ProductToPrice(kit, *uniform));
    return {{std::move(payload)}};
}

SuggestedPricesDict::SuggestedPricesDict(const SuggestedPriceResponse& response) {
    for (const SuggestedPriceResponseData& entry : response.data) {
        if (!entry.id_product.empty() && !entry.id_kit.empty()) {
            engine::LogError(GetCurrentUTCTimeLogFormat() +
                             " - SuggestedPrice Response contains both ID_PRODUCT and ID_KIT. Skip this\n" +
                             engine::json::Write(entry));
            continue;
        }
        const std::string id = entry.id_product + entry.id_kit;
        auto& table = entry.id_kit.empty() ? m_products : m_bundles;
        if (!id.empty() && !table.emplace(id, entry).second) engine::Log("Suggested price repeated for " + id);
    }
}

const SuggestedPriceResponseData* SuggestedPricesDict::GetProductData(const std::string& productID) const {
    return FindSuggestion(m_products, productID);
}

const SuggestedPriceResponseData* SuggestedPricesDict::GetKitBundleData(const std::string& subkitID) const {
    return FindSuggestion(m_bundles, subkitID);
}

}  // namespace ostrel
