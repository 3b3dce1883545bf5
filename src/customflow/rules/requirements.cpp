#include "customflow/rules/requirements.h"

#include <algorithm>

#include "customflow/rules/product_extras.h"
#include "customflow/rules/rights.h"
#include "engine/core/text/text.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {
namespace {

bool IsLogo(const CustomPatchInfo& patch) {
    return patch.LogoType == Enums::PatchTypeEnum::logo;
}
bool HasSize(const CustomPatchInfo& patch) {
    return patch.GetLogoWidthCM() > 0 || patch.GetLogoHeightCM() > 0;
}
bool LacksVectorFile(const CustomPatchInfo& patch) {
    return IsLogo(patch) && patch.VectorFileName.empty();
}
bool LacksColours(const CustomPatchInfo& patch) {
    return IsLogo(patch) && patch.Colors.empty();
}

using PatchCheck = bool (*)(const CustomPatchInfo&, bool);

bool AllPatchesPass(const CustomProductInfo& product, PatchCheck check, bool followSuggestions) {
    return std::ranges::all_of(product.LogoInfos, [&](const auto& patch) { return check(*patch, followSuggestions); });
}

template <class Check>
bool AllProductsPass(const SavedataCustomBundle& bundle, Check check) {
    for (const auto& custom : bundle.Customs)
        for (const auto& product : custom->GetCustomFlowInfo()->GetAllProductInfos())
            if (!check(*product, *custom)) return false;
    return true;
}

bool CanBeOrdered(const CustomProductInfo& product, const SavedataCustom& custom, const ProductExtras& extras) {
    return product.ProductType != CustomProductType::NONE &&
           !LacksOrderData(product, custom.GetProductID(product.ProductType), extras);
}

}  // namespace

bool CheckLogoInfoHasAllData_DRAFT_TO_WAITINGREVIEW(const CustomPatchInfo& patch, bool followSuggestions) {
    using Type = Enums::PatchTypeEnum;
    if (patch.LogoType == Type::NONE || LacksVectorFile(patch)) return false;
    if (followSuggestions) return true;
    if (patch.AreaName.empty()) return false;
    if (IsLogo(patch)) return HasSize(patch) && !LacksColours(patch);
    return (patch.LogoType == Type::text || patch.LogoType == Type::numbers) && patch.GetLogoHeightCM() > 0;
}

bool CheckLogoInfoHasAllData_NEEDINFO_TO_WAITINGREVIEW(const CustomPatchInfo& patch, bool followSuggestions) {
    return followSuggestions || (!LacksVectorFile(patch) && HasSize(patch) && !LacksColours(patch));
}

bool CheckLogoInfoHasAllData_REVIEW_TO_CUSTOMAPPROVED(const CustomPatchInfo& patch, bool followSuggestions) {
    if (LacksVectorFile(patch)) return false;
    return !followSuggestions || (HasSize(patch) && !(LacksColours(patch) && engine::IsBlank(patch.PatchNotes)));
}

std::optional<bool> IsPatchReadyForNextStep(const CustomPatchInfo& patch, const CustomFlowRights& rights) {
    using User = CustomFlowRights::UserType;
    if (rights.Is(User::Store, WorkflowStatus::DEFAULT))
        return CheckLogoInfoHasAllData_DRAFT_TO_WAITINGREVIEW(patch, rights.followSuggestions);
    if (rights.Is(User::Store, WorkflowStatus::NEED_INFO))
        return CheckLogoInfoHasAllData_NEEDINFO_TO_WAITINGREVIEW(patch, rights.followSuggestions);
    if (rights.Is(User::Custom, WorkflowStatus::REVIEW))
        return CheckLogoInfoHasAllData_REVIEW_TO_CUSTOMAPPROVED(patch, rights.followSuggestions);
    return std::nullopt;
}

bool CheckCustomLogoInfoHasAllData(const CustomPatchInfo& patch, const SavedataCustomBundle& bundle) {
    if (patch.AreaName.empty() || patch.LogoType == Enums::PatchTypeEnum::NONE || LacksVectorFile(patch)) return false;
    if (bundle.WFStatus != WorkflowStatus::DEFAULT || bundle.FollowSuggestions) return true;
    if (patch.GetLogoHeightCM() < 0) return false;
    return !IsLogo(patch) || (patch.GetLogoWidthCM() >= 0 && HasSize(patch) && !LacksColours(patch));
}

bool LacksOrderData(const CustomProductInfo& product, const std::string& productID, const ProductExtras& extras) {
    const bool lacksQuantity = product.ProductQuantity == CustomProductOrderQuantity::NONE;
    const bool mustChoose = extras.OffersSpecialRule(productID, product.ProductType);
    switch (product.ProductType) {
        case CustomProductType::SHIRT:
            return lacksQuantity || (mustChoose && product.SleeveType == CustomProductSleeveType::NONE);
        case CustomProductType::SHORTS:
            return lacksQuantity;
        case CustomProductType::SOCKS:
            return mustChoose && product.SocksType == CustomProductSocksType::NONE;
        default:
            return false;
    }
}

bool CheckRequirements_DRAFT_TO_WAITING_REVIEW(const SavedataCustomBundle& bundle, const ProductExtras& extras) {
    return AllProductsPass(bundle, [&](const CustomProductInfo& product, const SavedataCustom& custom) {
        return CanBeOrdered(product, custom, extras) &&
               NameWithdrawnChoices(product, custom.GetProductID(product.ProductType), extras).empty() &&
               (product.ProductType == CustomProductType::SOCKS ||
                AllPatchesPass(product, CheckLogoInfoHasAllData_DRAFT_TO_WAITINGREVIEW, bundle.FollowSuggestions));
    });
}

bool CheckRequirements_NEEDINFO_TO_WAITING_REVIEW(const SavedataCustomBundle& bundle, const ProductExtras& extras) {
    if (bundle.FollowSuggestions) return true;
    return AllProductsPass(bundle, [&](const CustomProductInfo& product, const SavedataCustom& custom) {
        return CanBeOrdered(product, custom, extras) &&
               AllPatchesPass(product, CheckLogoInfoHasAllData_NEEDINFO_TO_WAITINGREVIEW, false);
    });
}

bool CheckRequirements_REVIEW_CUSTOM_APPROVED(const SavedataCustomBundle& bundle) {
    if (!bundle.FollowSuggestions) return true;
    return AllProductsPass(bundle, [](const CustomProductInfo& product, const SavedataCustom&) {
        return AllPatchesPass(product, CheckLogoInfoHasAllData_REVIEW_TO_CUSTOMAPPROVED, true);
    });
}

bool CheckRequirementsOfNextStep(const SavedataCustomBundle& bundle, const ProductExtras& extras) {
    switch (bundle.WFStatus) {
        case WorkflowStatus::DEFAULT:
            return CheckRequirements_DRAFT_TO_WAITING_REVIEW(bundle, extras);
        case WorkflowStatus::NEED_INFO:
            return CheckRequirements_NEEDINFO_TO_WAITING_REVIEW(bundle, extras);
        case WorkflowStatus::REVIEW:
            return CheckRequirements_REVIEW_CUSTOM_APPROVED(bundle);
        default:
            return true;
    }
}

bool CheckProductsCategories(const SavedataCustomBundle& bundle) {
    return std::ranges::none_of(bundle.Customs, &SavedataCustom::IsCategoryUndefined);
}

}  // namespace ostrel
