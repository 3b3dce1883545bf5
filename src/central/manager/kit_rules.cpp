#include "central/manager/kit_rules.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"
#include "refdata/lookups.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {
namespace {

bool IsFreeOfRules(const SavedataSubKit& subkit) {
    using enum Enums::SubkitCategory;
    return subkit.GetCSSubkitCategory() == NONE || subkit.GetCSSubkitCategory() == KIT;
}

// Its products are sold one by one, beside the kit.
bool IsAdditional(const SavedataSubKit& subkit) {
    using enum Enums::SubkitCategory;
    const auto category = subkit.GetCSSubkitCategory();
    return category == KIT_TOPUP || category == MERCHANDISE || category == OTHER;
}

std::string ProductLabel(const SavedataKit& kit, const std::string& uniformID) {
    const auto uniform = kit.GetUniformByID(uniformID);
    if (!uniform) return uniformID;
    auto* catalogue = IVariantDatabase::Find();
    const auto variant = catalogue ? catalogue->getFullVariantWithSKU(uniform->SKU) : std::nullopt;
    return variant ? variant->GetLocalizedName() : uniform->SKU;
}

std::string SubkitLabel(const SavedataSubKit& subkit) {
    const std::string name = GetSubkitName(subkit);
    return name.empty() ? GetSubkitCategoryText(subkit.GetCSSubkitCategory()) : name;
}

RuleResult ResultOf(std::string name, std::vector<std::string> violations) {
    return {violations.empty(), std::move(name), std::move(violations)};
}

RuleResult MissingKit() {
    engine::LogError("Kit is NULL : return false");
    return ResultOf("NULL", {"Error detected - KIT is null"});
}

RuleResult CannotBeChecked(const SavedataSubKit& subkit, std::string_view reason) {
    engine::LogError(reason);
    return {false, subkit.subkitName, {}};
}

}  // namespace

std::string GetSubkitCategoryText(Enums::SubkitCategory category) {
    // A kit may come from a program that knows more of them.
    const bool isKnown = engine::MemberNamed<Enums::SubkitCategory>(engine::MemberName(category)).has_value();
    return TextOf("SUBKIT_CATEGORY_" + engine::MemberName(isKnown ? category : Enums::SubkitCategory::NONE));
}

std::string NameOfSubkit(const std::string& subkitName) {
    if (subkitName.empty()) return TextOf("DEFAULT_SECTION");
    for (const auto category : engine::AllMembers<Enums::SubkitCategory>())
        if (subkitName == "SUBKIT_CATEGORY_" + engine::MemberName(category)) return GetSubkitCategoryText(category);
    return subkitName;
}

std::string GetSubkitName(const SavedataSubKit& subkit) {
    return subkit.subkitName.empty() ? std::string() : NameOfSubkit(subkit.subkitName);
}

std::string GetProductCountText(int count) {
    return count == 1 ? TextOf("CS_ONE_PRODUCT") : engine::Format("{0} {1}", count, TextOf("PRODUCTS"));
}

RuleResult RuleCheck_SameSubkitDuplicates(const SavedataKit* kit) {
    if (!kit) return MissingKit();
    std::vector<std::string> lines;
    for (const auto& subkit : kit->GetAllSubkits()) {
        if (IsFreeOfRules(*subkit)) continue;
        for (const std::string& id : subkit->GetAllUniqueUniformIDs())
            if (const int count = subkit->GetTotalEntriesForUniformID(id); count > 1)
                lines.push_back(engine::Format("{0} - {1} ({2})", ProductLabel(*kit, id), SubkitLabel(*subkit), count));
    }
    return ResultOf(kit->GetName(false), std::move(lines));
}

RuleResult RuleCheck_DifferentSubkitDuplicates(const SavedataKit* kit) {
    if (!kit) return MissingKit();
    auto subkits = kit->GetAllSubkits();
    std::erase_if(subkits, [](const auto& subkit) { return !IsAdditional(*subkit); });
    std::vector<std::string> lines;
    for (const auto& subkit : subkits)
        for (const auto& other : subkits)
            for (const std::string& id : subkit->GetAllUniqueUniformIDs())
                if (other != subkit && other->GetTotalEntriesForUniformID(id) > 0)
                    lines.push_back(ProductLabel(*kit, id) + " - " + SubkitLabel(*subkit));
    return ResultOf(kit->GetName(false), std::move(lines));
}

RuleResult RuleCheck_ValidSubkitCategories(const SavedataKit* kit) {
    if (!kit) return MissingKit();
    std::vector<std::string> lines;
    for (const auto& subkit : kit->SubKits)
        if (subkit->GetCSSubkitCategory() != Enums::SubkitCategory::KIT && !IsAdditional(*subkit))
            lines.push_back("\"" + NameOfSubkit(subkit->subkitName) + "\" - " +
                            GetSubkitCategoryText(subkit->GetCSSubkitCategory()));
    return ResultOf(kit->GetName(false), std::move(lines));
}

RuleResult RuleCheck_MoveProduct_DuplicateSameSubkitCheck(const SavedataSubKit& subkit, const std::string& uniformID) {
    if (IsFreeOfRules(subkit)) return ResultOf(subkit.subkitName, {});
    if (!IsAdditional(subkit)) return CannotBeChecked(subkit, "ERROR - UNKNOWN SUBKIT CATEGORY");
    if (subkit.GetTotalEntriesForUniformID(uniformID) < 2) return ResultOf(subkit.subkitName, {});
    return ResultOf(subkit.subkitName, {TextOf("CS_RULE_COPY_ALREADY_PRESENT_IN_SUBKIT")});
}

RuleResult RuleCheck_MoveProduct_DuplicateDifferentSubkitCheck(const SavedataKit& kit, const SavedataSubKit& subkit,
                                                               const std::string& uniformID) {
    if (&subkit == kit.defaultSubkit.get()) return ResultOf(subkit.subkitName, {});
    if (std::ranges::none_of(kit.SubKits, [&](const auto& own) { return own.get() == &subkit; }))
        return CannotBeChecked(subkit, "ERROR: referenced kit doesn't contain this subkit");
    if (IsFreeOfRules(subkit)) return ResultOf(subkit.subkitName, {});
    if (!IsAdditional(subkit)) return CannotBeChecked(subkit, "ERROR - UNKNOWN SUBKIT CATEGORY");
    std::vector<std::string> lines;
    for (const auto& other : kit.SubKits)
        if (other.get() != &subkit && !IsFreeOfRules(*other) && other->GetTotalEntriesForUniformID(uniformID) > 0)
            lines.push_back(ProductLabel(kit, uniformID) + " - " + SubkitLabel(*other));
    return ResultOf(subkit.subkitName, std::move(lines));
}

}  // namespace ostrel
