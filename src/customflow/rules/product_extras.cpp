#include "customflow/rules/product_extras.h"

#include <algorithm>

#include "customflow/rules/rights.h"
#include "engine/core/log.h"
#include "foundation/text_catalog.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/custom/patch_extras.h"
#include "savedata/custom/savedata_custom_bundle.h"
#include "savedata/save_clock.h"

namespace ostrel {
namespace {

constexpr const char* kLeadingExtra = "AM-0757";
constexpr const char* kFollowingExtra = "AM-0669";

bool StartsOn(const std::string& ruleID, const CustomProductInfo& product, const std::vector<ExtraChoice>& previous) {
    const auto before = std::ranges::find(previous.rbegin(), previous.rend(), ruleID, &ExtraChoice::ruleID);
    if (before != previous.rend()) return before->isOn;
    if (const auto stored = product.GetExtraInfoByCode(ruleID)) return stored->IsEnabled;
    return HasPatchForExtra(ruleID, product).value_or(false);
}

bool IsOnOffer(const OstrelCustomExtraInfoDescriptor& extras, const std::string& ruleID,
               CustomProductOrderQuantity quantity) {
    const auto* entry = extras.GetExtraInfoEntryByCode(ruleID);
    return entry && entry->IsAvailable && entry->AvailableFromTier <= quantity;
}

// At the quantity for which they were chosen.
std::vector<std::string> FindWithdrawnExtras(const OstrelCustomExtraInfoDescriptor& extras,
                                             const CustomProductInfo& product) {
    std::vector<std::string> withdrawn;
    for (const auto& extra : product.ExtraInfo)
        if (extra->IsEnabled && HasPatchForExtra(extra->Code, product).value_or(true) &&
            !IsOnOffer(extras, extra->Code, product.ProductQuantity))
            withdrawn.push_back(extra->Code);
    return withdrawn;
}

}  // namespace

void ProductExtras::PopulateExtrasAndConstraintsDict(const SavedataCustomBundle& bundle) {
    productsExtrasAndConstraintsDict.clear();
    for (const auto& custom : bundle.Customs)
        for (const auto type : kCustomProducts)
            if (custom->HasProduct(type)) AddProductExtraAndConstraintsInfoToDictionary(custom->GetProductID(type));
}

void ProductExtras::AddProductExtraAndConstraintsInfoToDictionary(const std::string& productID) {
    if (productsExtrasAndConstraintsDict.contains(productID)) return;
    const std::string key = GetCurrentUTCTimeLogFormat() + " - Key " + productID;
    const auto* extras = DatabaseDictionariesHelper::CustomFlowExtraInfoDictionary().Find(productID);
    if (!extras) return engine::LogError(key + " missing from CustomFlowExtraInfoDictionary");
    CFProductExtrasAndConstraints entry{productID, *extras, {}};
    if (const auto* limits = DatabaseDictionariesHelper::CustomFlowConstraintsDictionary().Find(productID))
        entry.areasConstraintInfos = *limits;
    else
        engine::Log(key + " missing from CustomFlowAreaLogoConstraintsDictionary");
    Add(std::move(entry));
}

void ProductExtras::Add(CFProductExtrasAndConstraints entry) {
    const std::string productID = entry.productID;
    productsExtrasAndConstraintsDict.emplace(productID, std::move(entry));
}

const CFProductExtrasAndConstraints* ProductExtras::GetProductExtrasAndConstraints(const std::string& productID) const {
    const auto found = productsExtrasAndConstraintsDict.find(productID);
    return found == productsExtrasAndConstraintsDict.end() ? nullptr : &found->second;
}

const OstrelCustomExtraInfoDescriptor* ProductExtras::GetCustomProductExtraInfoAvailabilityByProductID(
    const std::string& productID) const {
    const auto* entry = GetProductExtrasAndConstraints(productID);
    return entry ? &entry->extraInfos : nullptr;
}

const CustomAreaLogoContraints* ProductExtras::GetCustomProductAreaLogoConstraintsDescriptor(
    const std::string& productID, const std::string& areaName) const {
    const auto* entry = GetProductExtrasAndConstraints(productID);
    if (!entry || !entry->areasConstraintInfos) return nullptr;
    return entry->areasConstraintInfos->TryGetConstraintsOnArea(areaName);
}

bool ProductExtras::OffersSpecialRule(const std::string& productID, CustomProductType type) const {
    const auto* extras = GetCustomProductExtraInfoAvailabilityByProductID(productID);
    if (!extras || (type != CustomProductType::SHIRT && type != CustomProductType::SOCKS)) return false;
    const auto* rule =
        extras->GetExtraInfoEntryByCode(type == CustomProductType::SHIRT ? manicheLungheRuleID : calziniLunghiRuleID);
    return rule && rule->IsAvailable;
}

std::vector<ExtraChoice> ListExtras(const OstrelCustomExtraInfoDescriptor& extras, const CustomProductInfo& product,
                                    CustomProductOrderQuantity quantity, const std::vector<ExtraChoice>& previous) {
    std::vector<ExtraChoice> choices;
    for (const ExtraInfoEntry& entry : extras.Extras) {
        if (!IsOnOffer(extras, entry.RuleID, quantity) || entry.RuleID == manicheLungheRuleID) continue;
        const bool lacksPatch = !HasPatchForExtra(entry.RuleID, product).value_or(true);
        choices.push_back({entry.RuleID, false, lacksPatch});
        if (!lacksPatch && StartsOn(entry.RuleID, product, previous)) SwitchExtra(choices, choices.size() - 1, true);
    }
    for (const std::string& ruleID : FindWithdrawnExtras(extras, product))
        if (!IsOnOffer(extras, ruleID, quantity))
            choices.push_back({ruleID, StartsOn(ruleID, product, previous), false, true});
    return choices;
}

void SwitchExtra(std::vector<ExtraChoice>& choices, size_t index, bool isOn) {
    choices[index].isOn = isOn;
    if (choices[index].ruleID != kLeadingExtra) return;
    for (ExtraChoice& choice : choices)
        if (choice.ruleID == kFollowingExtra) choice.isOn = isOn;
}

void WriteExtras(CustomProductInfo& product, const std::vector<ExtraChoice>& choices) {
    product.ExtraInfo.clear();
    for (const ExtraChoice& choice : choices)
        if (!choice.lacksPatch && (choice.isOn || !choice.isWithdrawn))
            product.AddExtraInfo(
                std::make_shared<CustomProductExtraInfo>(CustomProductExtraInfo{choice.ruleID, choice.isOn}));
}

bool HasSpecialChoice(const CustomProductInfo& product) {
    return product.ProductType == CustomProductType::SHIRT ? product.SleeveType == CustomProductSleeveType::LONG_SLEEVE
                                                           : product.ProductType == CustomProductType::SOCKS &&
                                                                 product.SocksType == CustomProductSocksType::FOOTLESS;
}

bool IsSpecialChoiceWithdrawn(const CustomProductInfo& product, const std::string& productID,
                              const ProductExtras& extras) {
    // A device that does not know the product cannot tell.
    return HasSpecialChoice(product) && extras.GetProductExtrasAndConstraints(productID) &&
           !extras.OffersSpecialRule(productID, product.ProductType);
}

std::vector<std::string> NameWithdrawnChoices(const CustomProductInfo& product, const std::string& productID,
                                              const ProductExtras& extras) {
    std::vector<std::string> names;
    if (IsSpecialChoiceWithdrawn(product, productID, extras))
        names.push_back(TextOf(product.ProductType == CustomProductType::SHIRT
                                   ? CustomProductSleeveAPPCatalogHelper::GetQuantityLabel(product.SleeveType)
                                   : CustomProductSocksAPPCatalogHelper::GetQuantityLabel(product.SocksType)));
    if (const auto* offered = extras.GetCustomProductExtraInfoAvailabilityByProductID(productID))
        for (const std::string& ruleID : FindWithdrawnExtras(*offered, product))
            names.push_back(TextOf(CustomProductExtraAPPCatalogHelper::GetExtraInfoLabel(ruleID)));
    return names;
}

void SettleOrderData(const CustomFlowRights& rights, CustomProductInfo& product, const std::string& productID,
                     const ProductExtras& extras) {
    if (!rights.Is(CustomFlowRights::UserType::Store, WorkflowStatus::DEFAULT)) return;
    const bool isChoiceKept = !extras.GetProductExtrasAndConstraints(productID) ||
                              extras.OffersSpecialRule(productID, product.ProductType) ||
                              IsSpecialChoiceWithdrawn(product, productID, extras);
    if (product.ProductType != CustomProductType::SHIRT || !isChoiceKept)
        product.SleeveType = CustomProductSleeveType::NONE;
    if (product.ProductType != CustomProductType::SOCKS || !isChoiceKept)
        product.SocksType = CustomProductSocksType::NONE;
    FollowPatchesInExtras(product, extras.GetCustomProductExtraInfoAvailabilityByProductID(productID));
}

}  // namespace ostrel
