#pragma once
#include "engine/core/log.h"
#include "foundation/texts/catalog_manager.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "startup/content/downloader_manager.h"
#include "startup/content/test_world.h"

namespace ostrel {

// A world in which the reference tables are those that ship, on 26 December 2026.
struct ReferenceWorld : StartUpWorld {
    DownloaderManager& downloader = Add<DownloaderManager>();

    ReferenceWorld() {
        using namespace std::chrono;
        world.GetClock().utcNow = [] { return sys_days(year(2026) / 12 / 26) + hours(12); };
        downloader.DownloadDatabases = DatabaseDictionariesHelper::ReferenceTables();
        for (const CSVDatabase& table : downloader.DownloadDatabases) (void)table.FillFromShippedRows();
        CatalogManager::LoadCatalogLanguage(CatalogManager::LANGUAGE::en);
        engine::LogBook::Shared().Clear();
        DatabaseDictionariesHelper::Init();
    }
    // Puts other rows into one table.
    std::string Fill(const std::string& table, const std::string& csv) {
        std::string reason = downloader.GetCSVDatabase(table).Fill(csv);
        DatabaseDictionariesHelper::Init();
        return reason;
    }
    static bool HasError(std::string_view part) { return engine::LogBook::Shared().Has(engine::LogLevel::Error, part); }
};

}  // namespace ostrel
