#pragma once
#include "engine/core/records/named_enum.h"

// What is ordered of a custom product. Saves hold the numbers.
namespace ostrel {

NAMED_ENUM(CustomProductOrderQuantity, NONE = 0, TIER1 = 1, TIER2 = 2, TIER3 = 3, TIER4 = 4)
NAMED_ENUM(CustomProductSleeveType, NONE = 0, SHORT_SLEEVE = 1, LONG_SLEEVE = 2)
NAMED_ENUM(CustomProductSocksType, NONE = 0, STANDARD = 1, FOOTLESS = 2)

}  // namespace ostrel
