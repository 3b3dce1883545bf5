// Whether a product counts as a fixed or an open design, and how many logos it takes.
#include "central/outdated/product_checks.h"
#include "configurator3d/core/custom_configurator_manager.h"
#include "foundation/configuration/app_config.h"
#include "refdata/colors/color_manager.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel {

DesignRules CustomConfiguratorManager::GetProductDesignInfo(CustomProductType type) const {
    const CustomMetadataPtr product = GetCurrentCustomMetadata(type);
    return product ? product->designLimit : DesignRules::NONE;
}

bool CustomConfiguratorManager::HasALimitedDesignType() const {
    return GetProductDesignInfo(currentVisualizedProductType) != DesignRules::NONE;
}

int CustomConfiguratorManager::GetAppliedLogosCount(CustomProductType type) const {
    return currentEditingCustom->GetPatchLogoTypeAppliedCount(type);
}

int CustomConfiguratorManager::GetLogoLimit(CustomProductType type, const CustomMetadata* newProduct) const {
    if (newProduct) return LogoLimitOf(*newProduct);
    const CustomMetadataPtr product = GetCurrentCustomMetadata(type);
    return product ? LogoLimitOf(*product) : 0;
}

bool CustomConfiguratorManager::IsProductLogoLimitReached() const {
    return GetAppliedLogosCount(currentVisualizedProductType) >= GetLogoLimit(currentVisualizedProductType);
}

void CustomConfiguratorManager::ChangeDesignInfoByMetaDesignLimit(const CustomMetadata& product) {
    const auto orderData = currentEditingCustom->GetCustomFlowInfo()->GetProductInfo(product.productType);
    if (!orderData || product.designLimit == DesignRules::NONE) return;
    orderData->SetDesignInfo(product.designLimit == DesignRules::ONLYFIXED ? OpenDesignInfo::FixedDesign
                                                                           : OpenDesignInfo::OpenDesign);
}

// A product without a rule is a fixed design as long as it has few logos and only brand colours.
void CustomConfiguratorManager::VerifyAndChangeDesignProductInfo() {
    const CustomProductType type = currentVisualizedProductType;
    if (type == CustomProductType::NONE || !IsLoaded(type) || HasALimitedDesignType()) return;
    SavedataCustom& custom = *currentEditingCustom;
    const auto orderData = custom.GetCustomFlowInfo()->GetProductInfo(type);
    if (!orderData) return;

    std::vector<std::string> colors = custom.GetTemplateColorIDs(type);
    if (const auto areas = custom.GetAllAreaColore(type))
        for (const auto& area : areas->GetAreeColore()) colors.push_back(area->GetColorID());
    for (const auto& hero : custom.GetAllHeroesData(type)) colors.push_back(hero->GetColor());
    const bool hasOtherColors = !std::ranges::all_of(
        colors, [](const std::string& color) { return ColorManager::Self()->IsOstrelColorCF(color); });
    const bool isOpen =
        hasOtherColors || GetAppliedLogosCount(type) > AppConfig::Self().maxLogosQuantityOnlyFixedDesignRules;
    orderData->SetDesignInfo(isOpen ? OpenDesignInfo::OpenDesign : OpenDesignInfo::FixedDesign);
}

}  // namespace ostrel
