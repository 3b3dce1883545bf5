#pragma once
#include "engine/core/records/record.h"
#include "foundation/texts/catalog_manager.h"
#include "foundation/texts/csv_object_database.h"

namespace ostrel {

// The names and descriptions of products: a CSV table with a column "KEY" and one for each language.
class OstrelOnlineCatalog : public ICSVObjectDatabase {
public:
    std::vector<std::string> CatalogLines{""};  // as downloaded; all that is stored
    CatalogManager::OnlineDictionary CatalogDictionary;
    JSON_FIELDS(CatalogLines)

    void ClearDatabase() override;
    void SaveDatabaseLines(std::vector<std::string> lines) override { CatalogLines = std::move(lines); }
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    void CompileForLoadingFromFile(CSVDatabaseType type) override;
};

}  // namespace ostrel
