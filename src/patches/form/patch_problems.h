#pragma once
#include "patches/form/patch_draft.h"
#include "patches/rules/product_advice.h"

// Where the patch that is being specified does not suit its products.
namespace ostrel {

// One area on which a size is too large. Limits are centimetres; empty: none.
struct SizeInfoIncompatibility {
    std::string product;
    std::string AreaPosition;
    std::string MaxWidth, MaxHeight;
    std::vector<SizeField> failing;

    // "9 cm max", as markup: red when that side breaks it.
    std::string CompileSizesErrors(bool isWidth) const;
};
bool IsWidth(SizeField field);

std::vector<SizeInfoIncompatibility> CheckIncompatibleSizes(const PatchDraft& draft);
// The areas that do not take the single front logo, when that is the dimension.
std::vector<PatchPlace> CheckDimensionTypeCompatibility(const PatchDraft& draft);
// Both in words, as markup, for the question before a patch on several areas is saved.
std::vector<std::string> DescribeIncompatibilities(const PatchDraft& draft);

// Some product advises against everything to which this choice can lead.
bool IsChoiceNotRecommended(const PatchDraft& draft, const PatchProcess& choice);
bool IsSKUNotRecommended(const PatchDraft& draft, const std::string& patchSKU);

// For each product that advises against the present choices: all that it advises against.
struct NotRecommendedProduct {
    std::string product;
    PatchSKUToReadableData processes;
};
std::vector<NotRecommendedProduct> GetWarningModalNotRecommendedData(const PatchDraft& draft);

}  // namespace ostrel
