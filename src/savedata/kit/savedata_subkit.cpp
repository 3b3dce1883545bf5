/*
 * Finds, counts and classifies what a subkit holds. Own uniforms and references are kept in two
 * lists, and the same ID may stand in both: the lookups search one list, while the counts and the
 * unique IDs take in the two together. The category methods translate through one table and create
 * CSInfo when it is null.
 */
#include "savedata/kit/savedata_subkit.h"

#include <algorithm>

namespace ostrel {
namespace {

template <class T>
std::shared_ptr<T> FindByID(const std::vector<std::shared_ptr<T>>& list, const std::string& id) {
    const auto found = std::ranges::find(list, id, [](const auto& entry) -> const std::string& { return entry->ID; });
    return found == list.end() ? nullptr : *found;
}

// Read in both directions. A category without a row would be sent under its member name and come
// back as NONE.
const std::pair<Enums::SubkitCategory, const char*> kCategoryIDs[] = {
    {Enums::SubkitCategory::NONE, "NONE"},
    {Enums::SubkitCategory::KIT, "KIT"},
    {Enums::SubkitCategory::KIT_TOPUP, "KIT-TOP-UP"},
    {Enums::SubkitCategory::MERCHANDISE, "MERCHANDISING"},
    {Enums::SubkitCategory::OTHER, "OTHER"},
};

}  // namespace

std::shared_ptr<SavedataUniform> SavedataSubKit::GetUniformByID(const std::string& uniformID) const {
    return FindByID(uniforms, uniformID);
}

std::shared_ptr<SavedataUniformRef> SavedataSubKit::GetUniformRefByID(const std::string& uniformID) const {
    return FindByID(uniformReferences, uniformID);
}

std::vector<std::shared_ptr<SavedataUniformRef>> SavedataSubKit::GetAllUniformsRefByID(
    const std::string& uniformID) const {
    std::vector<std::shared_ptr<SavedataUniformRef>> found;
    for (const auto& reference : uniformReferences)
        if (reference->ID == uniformID) found.push_back(reference);
    return found;
}

std::vector<std::string> SavedataSubKit::GetAllUniqueUniformIDs() const {
    std::vector<std::string> ids;
    // Keeps the order of first appearance, own uniforms before references.
    const auto add = [&](const std::string& id) {
        if (std::ranges::count(ids, id) == 0) ids.push_back(id);
    };
    for (const auto& uniform : uniforms) add(uniform->ID);
    for (const auto& reference : uniformReferences) add(reference->ID);
    return ids;
}

int SavedataSubKit::GetTotalEntriesForUniformID(const std::string& uniformID) const {
    const auto hasID = [&](const auto& entry) { return entry->ID == uniformID; };
    return int(std::ranges::count_if(uniforms, hasID) + std::ranges::count_if(uniformReferences, hasID));
}

void SavedataSubKit::SetCSSubkitCategory(Enums::SubkitCategory subkitCategory) {
    if (!CSInfo) {
        CSInfo = std::make_shared<SubkitCSInfo>();
        // SellAsKit follows the category only when CSInfo is created here. If it exists, an
        // earlier choice stays as it was.
        CSInfo->SellAsKit = subkitCategory == Enums::SubkitCategory::KIT;
    }
    CSInfo->SubkitCategory = subkitCategory;
}

void SavedataSubKit::SetCSSubkitSellAsKitToggle(bool sellAsKit) {
    if (!CSInfo) CSInfo = std::make_shared<SubkitCSInfo>();
    CSInfo->SellAsKit = sellAsKit;
}

std::string SavedataSubKit::GetCSSubkitCategoryID(Enums::SubkitCategory category) {
    for (const auto& [known, id] : kCategoryIDs)
        if (known == category) return id;
    return engine::MemberName(category);
}

Enums::SubkitCategory SavedataSubKit::CategoryIDToEnum(const std::string& categoryID) {
    // The comparison is of the text and minds upper and lower case.
    for (const auto& [category, id] : kCategoryIDs)
        if (id == categoryID) return category;
    return Enums::SubkitCategory::NONE;
}

}  // namespace ostrel
