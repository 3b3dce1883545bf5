#include "foundation/texts/online_catalog.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/text/text.h"

namespace ostrel {

namespace {

std::vector<std::string> Cells(const std::string& line, CSVDatabaseType type) {
    if (type == CSVDatabaseType::GOOGLESHEET) return engine::Split(engine::Trim(line, "\""), "\",\"");
    return engine::Split(line, ",");
}

}  // namespace

void OstrelOnlineCatalog::ClearDatabase() {
    CatalogLines = {""};
    CatalogDictionary.clear();
}

void OstrelOnlineCatalog::CompileForLoadingFromFile(CSVDatabaseType type) {
    CatalogDictionary.clear();
    if (CatalogLines.empty()) return;
    Columns columns;
    for (const std::string& name : Cells(CatalogLines[0], type))
        if (!name.empty() && !columns.count(name)) columns.emplace(name, static_cast<int>(columns.size()));
    for (size_t i = 1; i < CatalogLines.size(); ++i) Parse(Cells(engine::Trim(CatalogLines[i], "\""), type), columns);
}

bool OstrelOnlineCatalog::Parse(const std::vector<std::string>& row, const Columns& columns) {
    const auto cell = [&](int column) -> const std::string* {
        return static_cast<size_t>(column) < row.size() ? &row[static_cast<size_t>(column)] : nullptr;
    };
    const auto keyColumn = columns.find("KEY");
    const std::string* key = keyColumn == columns.end() ? nullptr : cell(keyColumn->second);
    std::vector<std::pair<std::string, int>> inHeaderOrder(columns.begin(), columns.end());
    std::ranges::sort(inHeaderOrder, {}, [](const auto& column) { return column.second; });
    for (const auto& [name, column] : inHeaderOrder) {
        if (name == "KEY") continue;
        const std::string* text = cell(column);
        if (!key || !text) {
            engine::LogError("PARSE CATALOG ONLINE EXCEPTION a line has too few cells: " + engine::Join(row, ","));
            return false;
        }
        const bool isNew =
            CatalogDictionary[engine::Trim(name)].emplace(engine::Trim(*key), engine::Trim(*text)).second;
        if (!isNew) engine::LogError("KEY already present in catalog dictionary " + *key);
    }
    return true;
}

}  // namespace ostrel
