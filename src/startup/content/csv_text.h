#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "foundation/texts/csv_object_database.h"

namespace ostrel {

// The text of a CSV file, cut the way its source writes it: a server's lines at every comma, those of a spreadsheet at
// quote, comma, quote.
struct CsvText {
    CsvText(std::string text, CSVDatabaseType type);

    std::vector<std::string> Cells(size_t line) const;

    CSVDatabaseType type;
    std::vector<std::string> lines;  // the header first; an empty last line is left out
    // Numbers count only names that are neither empty nor repeated.
    ICSVObjectDatabase::Columns columns;
};

}  // namespace ostrel
