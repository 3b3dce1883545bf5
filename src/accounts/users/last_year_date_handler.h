#pragma once
#include <string>

namespace ostrel {

// From when the products of a year count as last year's: yyyyMMddHHmm. Empty for what is no year.
struct LastYearDateHandler {
    static std::string GetLastYearDateByYear(const std::string& year);
};

}  // namespace ostrel
