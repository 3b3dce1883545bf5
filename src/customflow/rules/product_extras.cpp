#include "customflow/rules/product_extras.h"

#include <algorithm>

#include "engine/core/log.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/custom/patch_extras.h"
#include "savedata/custom/savedata_custom_bundle.h"
#include "savedata/save_clock.h"

namespace ostrel {
namespace {

constexpr const char* kLeadingExtra = "AM-0757";
constexpr const char* kFollowingExtra = "AM-0669";

bool StartsOn(const std::string& ruleID, const CustomProductInfo& product, CustomProductOrderQuantity quantity,
              const std::vector<ExtraChoice>& previous) {
    const auto before = std::ranges::find(previous.rbegin(), previous.rend(), ruleID, &ExtraChoice::ruleID);
    if (before != previous.rend()) return before->isOn;
    if (const auto stored = product.GetExtraInfoByCode(ruleID)) return stored->IsEnabled;
    return quantity != CustomProductOrderQuantity::NONE && HasPatchForExtra(ruleID, product).value_or(false);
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
        if (!entry.IsAvailable || entry.AvailableFromTier > quantity || entry.RuleID == manicheLungheRuleID) continue;
        const bool lacksPatch = !HasPatchForExtra(entry.RuleID, product).value_or(true);
        choices.push_back({entry.RuleID, false, lacksPatch});
        if (!lacksPatch && StartsOn(entry.RuleID, product, quantity, previous))
            SwitchExtra(choices, choices.size() - 1, true);
    }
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
        if (!choice.lacksPatch)
            product.AddExtraInfo(
                std::make_shared<CustomProductExtraInfo>(CustomProductExtraInfo{choice.ruleID, choice.isOn}));
}

void DropChoicesNotOffered(CustomProductInfo& product, const std::string& productID, const ProductExtras& extras) {
    // A device that does not know the product must not undo what the shop has chosen on one that does.
    const bool mayChoose =
        !extras.GetProductExtrasAndConstraints(productID) || extras.OffersSpecialRule(productID, product.ProductType);
    if (product.ProductType != CustomProductType::SHIRT || !mayChoose)
        product.SleeveType = CustomProductSleeveType::NONE;
    if (product.ProductType != CustomProductType::SOCKS || !mayChoose) product.SocksType = CustomProductSocksType::NONE;
}

}  // namespace ostrel
