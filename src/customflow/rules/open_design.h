#pragma once
#include <string>
#include <vector>

#include "foundation/product_enums.h"

namespace ostrel {

struct CustomMetadata;
class SavedataCustom;

// A design is open, not fixed, when its product says so, or by its many logos, or by a Pantone colour. What was ordered
// goes by the product that it was made with, all else by that of today.
bool IsOpenDesign(SavedataCustom& custom, CustomProductType type, const CustomMetadata* madeWith = nullptr);
bool ContainsOpenDesignColor(const std::vector<std::string>& colorIDs);

}  // namespace ostrel
