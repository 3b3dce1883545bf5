#include "savedata/custom/patch_extras.h"

#include <algorithm>

#include "refdata/tables/custom_flow_tables.h"
#include "savedata/custom/custom_flow_info.h"

namespace ostrel {

std::optional<bool> HasPatchForExtra(const std::string& ruleID, const CustomProductInfo& product) {
    if (ruleID == "AM-0758") return product.ContainsNumberLogoInfo();
    if (ruleID == "AM-0671") return product.ContainsNameLogoInfo();
    return std::nullopt;
}

void FollowPatchesInExtras(CustomProductInfo& product, const OstrelCustomExtraInfoDescriptor* table) {
    auto& stored = product.ExtraInfo;
    std::erase_if(stored, [&](const auto& extra) { return HasPatchForExtra(extra->Code, product) == false; });
    if (!table || product.ProductQuantity == CustomProductOrderQuantity::NONE) return;
    const size_t before = stored.size();
    for (const ExtraInfoEntry& entry : table->Extras)
        if (entry.IsAvailable && entry.AvailableFromTier <= product.ProductQuantity &&
            HasPatchForExtra(entry.RuleID, product) == true && !product.GetExtraInfoByCode(entry.RuleID))
            product.AddExtraInfo(std::make_shared<CustomProductExtraInfo>(CustomProductExtraInfo{entry.RuleID, true}));
    if (stored.size() == before) return;
    // Where the dialog would have put them.
    std::ranges::stable_sort(stored, {}, [&](const auto& extra) {
        return std::ranges::find(table->Extras, extra->Code, &ExtraInfoEntry::RuleID) - table->Extras.begin();
    });
}

}  // namespace ostrel
