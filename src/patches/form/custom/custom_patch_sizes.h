#pragma once
#include <optional>
#include <string>
#include <vector>

#include "customflow/rules/cf_patch_data.h"
#include "customflow/rules/product_extras.h"
#include "customflow/rules/suggested_sizes.h"

// The rules for entering the size of a custom's patch. The form has no fields for it at present: sizes are set in the
// designer, and only shown here.
namespace ostrel {

enum class PatchExtent { Width, Height };

// In centimetres. A largest size of 0 or less does not limit.
struct SizeRange {
    float least = -1, most = -1;

    bool Allows(float size) const { return most <= 0 || (size >= least && size <= most); }
    std::string Placeholder() const;  // empty without a limit
};

SizeRange RangeOfArea(const CustomPairing& place, PatchExtent extent, const ProductExtras& extras);
// Whatever one of a logo's areas allows. Letterings have no limits, nor has a logo with one unlimited area.
SizeRange RangeOfPatch(const CFPatchData& patch, PatchExtent extent, const ProductExtras& extras);

// With two decimals; -1 for an empty text. Nothing: it is no number, or out of range.
std::optional<float> ReadTypedSize(const std::string& typed, SizeRange range);

struct SuggestedHeight {
    std::string text;
    float height = -1;
};
std::vector<SuggestedHeight> ListSuggestedHeights(const CFPatchSizeBySport& sizes);  // the first stands for none

}  // namespace ostrel
