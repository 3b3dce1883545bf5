#include "startup/content/csv_text.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"

namespace ostrel {

namespace {

std::string WithoutQuotes(std::string_view line) {
    while (line.starts_with('"')) line.remove_prefix(1);
    while (line.ends_with('"')) line.remove_suffix(1);
    return std::string(line);
}

const char* Separator(CSVDatabaseType type) {
    return type == CSVDatabaseType::GOOGLESHEET ? "\",\"" : ",";
}

}  // namespace

CsvText::CsvText(std::string text, CSVDatabaseType source) : type(source) {
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);  // spreadsheet programs write it
    const bool isSheet = type == CSVDatabaseType::GOOGLESHEET;
    if (!isSheet) text = engine::Replace(text, "\r", "");
    lines = engine::Split(text, "\n");
    const std::string header = isSheet ? WithoutQuotes(lines[0]) : lines[0];
    for (const std::string& name : engine::Split(header, Separator(type)))
        if (!name.empty()) columns.emplace(name, static_cast<int>(columns.size()));
    if (Cells(lines.size() - 1)[0].empty()) {
        engine::Log("<color=orange> EmptyLine at the end of CSV: REMOVING IT </color>");
        lines.pop_back();
    }
}

std::vector<std::string> CsvText::Cells(size_t line) const {
    return engine::Split(WithoutQuotes(lines[line]), Separator(type));
}

}  // namespace ostrel
