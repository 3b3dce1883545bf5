#include "clubshop/rules/kit_entries.h"

namespace ostrel {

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

}  // namespace ostrel
