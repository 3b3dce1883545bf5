#include "kitbuilder/rules/kit_items.h"

#include <climits>
#include <ranges>

namespace ostrel {
namespace {

void AddResult(RuleResult& sum, const RuleResult& result) {
    sum.Result = sum.Result && result.Result;
    sum.Info.insert(sum.Info.end(), result.Info.begin(), result.Info.end());
}

}  // namespace

std::vector<KitItem> NumberItems(const SavedataKit& kit, const SavedataSubKit& subkit) {
    std::vector<KitItem> items;
    for (const auto& uniform : subkit.uniforms) items.push_back({uniform});
    for (const auto& reference : subkit.uniformReferences)
        if (auto uniform = kit.GetUniformByID(reference->ID)) items.push_back({std::move(uniform), reference});
    std::ranges::stable_sort(items, {},
                             [](const KitItem& item) { return item.Position() < 0 ? INT_MAX : item.Position(); });
    for (int position = 0; const KitItem& item : items) item.Position() = position++;
    return items;
}

void MoveItem(const KitItem& item, SavedataSubKit& from, SavedataSubKit& to, int insertIndex) {
    if (&from == &to && (insertIndex < 0 || item.reference)) return;
    if (item.reference) {
        std::erase(from.uniformReferences, item.reference);
        to.uniformReferences.push_back(item.reference);
        return;
    }
    std::erase(from.uniforms, item.uniform);
    const int count = int(to.uniforms.size());
    const int index = insertIndex < 0 ? count : insertIndex < count ? insertIndex : 0;
    to.uniforms.insert(to.uniforms.begin() + index, item.uniform);
}

std::shared_ptr<SavedataUniformRef> RemoveItem(SavedataKit& kit, const KitItem& item, bool withAllCopies) {
    const auto subkits = kit.GetAllSubkits();
    for (const auto& subkit : subkits) {
        if (withAllCopies || !item.reference) std::erase(subkit->uniforms, item.uniform);
        std::erase_if(subkit->uniformReferences, [&](const auto& reference) {
            return withAllCopies ? reference->ID == item.uniform->ID : reference == item.reference;
        });
    }
    if (item.reference) return nullptr;
    for (const auto& subkit : subkits | std::views::reverse) {
        const auto successor = subkit->GetUniformRefByID(item.uniform->ID);
        if (!successor) continue;
        std::erase(subkit->uniformReferences, successor);
        subkit->uniforms.push_back(item.uniform);
        return successor;
    }
    return nullptr;
}

RuleResult CheckMove(const SavedataKit& kit, const std::vector<PlacedItem>& items, const std::string& destinationID) {
    RuleResult sum{.Result = true};
    const auto hasCopies = [&](const PlacedItem& each) {
        return kit.KitContainsReferencesToThisUniform(*each.item.uniform);
    };
    if (std::ranges::none_of(items, hasCopies)) return sum;

    const auto trial = kit.CreateNewKitDuplicate(false);
    SavedataSubKit& destination = *trial->GetSubkitByID(destinationID);
    for (const auto& [item, subkitID] : items) {
        SavedataSubKit& from = *trial->GetSubkitByID(subkitID);
        const std::string& id = item.uniform->ID;
        MoveItem({trial->GetUniformByID(id), item.reference ? from.GetUniformRefByID(id) : nullptr}, from, destination);
    }
    for (const PlacedItem& each : items)
        AddResult(sum, RuleCheck_MoveProduct_DuplicateSameSubkitCheck(destination, each.item.uniform->ID));
    if (!sum.Result) return sum;
    for (const PlacedItem& each : items)
        AddResult(sum, RuleCheck_MoveProduct_DuplicateDifferentSubkitCheck(*trial, destination, each.item.uniform->ID));
    return sum;
}

std::optional<RuleResult> CheckCategory(const SavedataKit& kit, const std::string& subkitID,
                                        Enums::SubkitCategory category) {
    const auto trial = kit.CreateNewKitDuplicate(false);
    const auto subkit = trial->GetSubkitByID(subkitID);
    if (!subkit) return std::nullopt;
    subkit->SetCSSubkitCategory(category);
    RuleResult sum = RuleCheck_SameSubkitDuplicates(trial.get());
    AddResult(sum, RuleCheck_DifferentSubkitDuplicates(trial.get()));
    return sum;
}

}  // namespace ostrel
