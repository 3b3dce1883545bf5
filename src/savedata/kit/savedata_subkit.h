/*
 * Describes a subkit: the uniforms it owns, the references that show uniforms again, and its club
 * shop settings. The lookups work on the two lists, while the shop getters and setters pass
 * straight through to CSInfo. Callers therefore need CSInfo to be set, except for the two setters
 * that create it.
 */
#pragma once
#include "savedata/kit/savedata_uniform.h"

namespace ostrel {

// What the club shop knows of a subkit.
struct SubkitCSInfo {
    Enums::SubkitCategory SubkitCategory = Enums::SubkitCategory::NONE;
    // Independent of the category once set: a subkit of category KIT may still have false here.
    bool SellAsKit = false;
    float finalSubkitPrice = 0;
    float finalSubkitPriceJR = 0;
    bool HasJunior = false;
    bool VisibleInCS = false;
    JSON_FIELDS(SubkitCategory, SellAsKit, finalSubkitPrice, finalSubkitPriceJR, HasJunior, VisibleInCS)
};

struct SavedataSubKit {
    std::string ID;
    std::string subkitName;  // empty for the default subkit
    std::vector<std::shared_ptr<SavedataUniform>> uniforms;
    // The same ID may occur more than once, which is why GetAllUniformsRefByID returns a list.
    std::vector<std::shared_ptr<SavedataUniformRef>> uniformReferences;
    // Present from the start, but it can be set to null later. SetCSSubkitCategory and
    // SetCSSubkitSellAsKitToggle then make a new one; the other accessors read through the pointer
    // without a check.
    std::shared_ptr<SubkitCSInfo> CSInfo = std::make_shared<SubkitCSInfo>();

    const std::string& Identity() const { return ID; }
    // Asks for own uniforms only; a product that is merely referred to gives false.
    bool ContainsUniformID(const std::string& uniformID) const { return GetUniformByID(uniformID) != nullptr; }
    bool ContainsUniformRefID(const std::string& uniformID) const { return GetUniformRefByID(uniformID) != nullptr; }
    std::shared_ptr<SavedataUniform> GetUniformByID(const std::string& uniformID) const;
    std::shared_ptr<SavedataUniformRef> GetUniformRefByID(const std::string& uniformID) const;
    std::vector<std::shared_ptr<SavedataUniformRef>> GetAllUniformsRefByID(const std::string& uniformID) const;
    std::vector<std::string> GetAllUniqueUniformIDs() const;
    // Counts entries, not different products: a uniform that is owned and also referred to once
    // counts as 2.
    int GetTotalUniformCount() const { return int(uniforms.size() + uniformReferences.size()); }
    int GetTotalEntriesForUniformID(const std::string& uniformID) const;

    void SetCSSubkitCategory(Enums::SubkitCategory subkitCategory);
    void SetCSSubkitSellAsKitToggle(bool sellAsKit);
    Enums::SubkitCategory GetCSSubkitCategory() const { return CSInfo->SubkitCategory; }
    bool GetCSSubkitSellAsKit() const { return CSInfo->SellAsKit; }
    std::string GetCSSubkitCategoryID() const { return GetCSSubkitCategoryID(GetCSSubkitCategory()); }
    static std::string GetCSSubkitCategoryID(Enums::SubkitCategory category);  // as the club shop's service names it
    static Enums::SubkitCategory CategoryIDToEnum(const std::string& categoryID);
    float GetFinalPublishPrice() const { return CSInfo->finalSubkitPrice; }
    void SetFinalPublishPrice(float price) { CSInfo->finalSubkitPrice = price; }
    float GetFinalPublishPriceJR() const { return CSInfo->finalSubkitPriceJR; }
    void SetFinalPublishPriceJR(float price) { CSInfo->finalSubkitPriceJR = price; }
    bool GetHasJunior() const { return CSInfo->HasJunior; }
    void SetHasJunior(bool hasJunior) { CSInfo->HasJunior = hasJunior; }
    bool GetVisibleInCS() const { return CSInfo->VisibleInCS; }
    void SetVisibleInCS(bool visible) { CSInfo->VisibleInCS = visible; }

    JSON_FIELDS(ID, subkitName, uniforms, uniformReferences, CSInfo)
};

}  // namespace ostrel
