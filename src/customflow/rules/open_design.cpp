#include "customflow/rules/open_design.h"

#include <algorithm>

#include "engine/core/text/text.h"
#include "foundation/configuration/app_config.h"
#include "refdata/colors/color_palettes.h"
#include "refdata/lookups.h"
#include "refdata/products3d/custom_metadata_manager.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/custom/savedata_custom.h"

namespace ostrel {
namespace {

// Products that nobody knows any more count as fixed.
DesignRules DesignLimitOf(const SavedataCustom& custom, CustomProductType type) {
    const std::string productID = custom.GetProductID(type);
    if (custom.IsOldVersion()) {
        const auto* row = DatabaseDictionariesHelper::GetProductDescriptorFromID(productID);
        return row ? row->DesignLimitType : DesignRules::ONLYFIXED;
    }
    auto* products = CustomMetadataManager::Self();
    const CustomMetadataPtr product = products ? products->GetCustomLiveMetadata(productID) : nullptr;
    return product ? product->designLimit : DesignRules::ONLYFIXED;
}

std::vector<std::string> ColoursOfShirtOrShorts(SavedataCustom& custom, CustomProductType type) {
    std::vector<std::string> colours = custom.GetTemplateColorIDs(type);
    const auto add = [&](const std::vector<std::string>& more) {
        colours.insert(colours.end(), more.begin(), more.end());
    };
    if (!custom.IsOldVersion()) {
        const auto areas = custom.GetAllAreaColore(type);
        for (const auto& area : areas->GetAreeColore()) colours.push_back(area->GetColorID());
        for (const auto& hero : custom.GetAllHeroesData(type)) colours.push_back(hero->GetColor());
    } else if (type == CustomProductType::SHORTS) {
        add(custom.ShortsBodyColors);
    } else {
        add(custom.ShirtBodyColors);
        add(custom.ShirtNeckColors);
    }
    return colours;
}

}  // namespace

bool IsOpenDesign(SavedataCustom& custom, CustomProductType type, const CustomMetadata* madeWith) {
    const DesignRules limit = madeWith ? madeWith->designLimit : DesignLimitOf(custom, type);
    if (limit != DesignRules::NONE) return limit == DesignRules::ONLYOPEN;
    if (type != CustomProductType::SHIRT && type != CustomProductType::SHORTS) return false;
    return custom.GetPatchLogoTypeAppliedCount(type) > AppConfig::Self().maxLogosQuantityOnlyFixedDesignRules ||
           ContainsOpenDesignColor(ColoursOfShirtOrShorts(custom, type));
}

bool ContainsOpenDesignColor(const std::vector<std::string>& colorIDs) {
    auto* palettes = IColorPalettes::Find();
    return palettes && std::ranges::any_of(colorIDs, [&](const std::string& id) {
               return palettes->IsPantoneCFColor(engine::Replace(id, "*", ""));
           });
}

}  // namespace ostrel
