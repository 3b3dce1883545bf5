// Reference tables of 100,000 rows, which a start reads in one frame.
#include "engine/core/text/text.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "startup/content/test_world.h"
#include "tests/budgets/budgets.h"

void MeasureTables() {
    using namespace ostrel;
    StartUpWorld world;
    const struct {
        const char *name, *header, *row;
    } tables[] = {
        {"TotalLooks", "TotalLook,FamilyID,SKU,FilterOrder,Name_en", "L{0},F,S{0},1,Look"},
        {"CatalogSKUUpdate", "LongSKUName,LegacySKU,NewSKU,UpdateDate", "Long,A{0},B{0},26/12/2026"},
        {"CustomAreaLogoConstraints", "ProductIDAreaID,MIN_WIDTH,MAX_WIDTH,MIN_HEIGHT,MAX_HEIGHT",
         "P{0}_Front,1,9,1,9"},
    };
    auto& downloader = world.Add<DownloaderManager>();
    downloader.DownloadDatabases = DatabaseDictionariesHelper::ReferenceTables();
    for (const auto& [name, header, row] : tables) {
        std::string csv = header;
        for (int i = 0; i < 100'000; ++i) csv += "\n" + engine::Format(row, i);
        const CSVDatabase table = downloader.GetCSVDatabase(name);
        Report(engine::Format("100,000 rows of {0}", name).c_str(), BestOf(3, [&] { (void)table.Fill(csv); }), 300);
        std::string error, cache;
        Report("  stored", BestOf(3, [&] { cache = table.Write(); }), 300);
        Report("  from their cache",
               BestOf(3,
                      [&] {
                          table.dataObject->ClearDatabase();
                          (void)table.Overwrite(cache, &error);
                          table.dataObject->CompileForLoadingFromFile(table.CSVType);
                      }),
               300);
    }
    Report("  all of them by their IDs", BestOf(3, DatabaseDictionariesHelper::Init), 300);
}
