#pragma once
#include <string>
#include <vector>

#include "engine/core/records/named_enum.h"
#include "refdata/products2d/database_controller.h"

namespace ostrel {

NAMED_ENUM(FilterType, SPORT = 0, GENDER = 1, CATEGORY = 2, COLOR = 3, TOTALLOOK = 4)

struct FilterOption {
    std::string text;   // in the current language
    std::string value;  // for the query
};

DatabaseController::Variants GetFiltersFromDB(DatabaseController& catalogue, FilterType type);
// What a group offers for these rows, in its order. Values that the reference tables lack are left out.
std::vector<FilterOption> GetFilterOptions(FilterType type, const DatabaseController::Variants& rows);

// First the products whose main colour it is, then those that have it second, then third.
void RankByColor(DatabaseController::Variants& variants, const std::string& colorCode);

}  // namespace ostrel
