#pragma once
#include <string>
#include <vector>

#include "foundation/product_enums.h"

namespace ostrel {

class SavedataCustom;

// A design is open, not fixed, when its product says so, or by its many logos, or by a Pantone colour.
bool IsOpenDesign(SavedataCustom& custom, CustomProductType type);
bool ContainsOpenDesignColor(const std::vector<std::string>& colorIDs);

}  // namespace ostrel
