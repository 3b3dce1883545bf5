#pragma once
#include <string>
#include <vector>

#include "foundation/enums.h"

// Where a kit's products may stand, so that a club's shop offers none of them twice. The checks only read.
namespace ostrel {

class SavedataKit;
struct SavedataSubKit;

struct RuleResult {
    bool Result = false;              // the rule holds
    std::string Name = "EMPTY_NAME";  // of what was checked
    std::vector<std::string> Info;    // a line for each violation
};

// --- of a whole kit
RuleResult RuleCheck_SameSubkitDuplicates(const SavedataKit* kit);
RuleResult RuleCheck_DifferentSubkitDuplicates(const SavedataKit* kit);
RuleResult RuleCheck_ValidSubkitCategories(const SavedataKit* kit);

// --- of one product, which has been put into that subkit
RuleResult RuleCheck_MoveProduct_DuplicateSameSubkitCheck(const SavedataSubKit& subkit, const std::string& uniformID);
RuleResult RuleCheck_MoveProduct_DuplicateDifferentSubkitCheck(const SavedataKit& kit, const SavedataSubKit& subkit,
                                                               const std::string& uniformID);

std::string GetSubkitCategoryText(Enums::SubkitCategory category);  // in the current language
std::string NameOfSubkit(const std::string& subkitName);            // also where an older program stored a key
std::string GetSubkitName(const SavedataSubKit& subkit);            // the same, but empty where it has none
std::string GetProductCountText(int count);                         // "1 product"

}  // namespace ostrel
