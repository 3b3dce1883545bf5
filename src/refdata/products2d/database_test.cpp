#include <gmock/gmock.h>
#include <sqlite3.h>

#include "engine/core/files/files.h"
#include "engine/core/files/interrupted_file_system.h"
#include "foundation/texts/catalog_manager.h"
#include "refdata/products2d/sqlite_database_manager.h"
#include "refdata/test_world.h"
#include "startup/content/bundle_names.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

using Variants = DatabaseController::Variants;
using Filter = DatabaseController::Filter;

std::string ShippedDatabase() {
    return engine::Bundle::OpenFile("data/builtin/database2d.bundle")->Read(BundleNames::Database2DFileName).value();
}

std::string SKUsOf(const Variants& variants) {
    std::string text;
    for (const auto& variant : variants) text += (text.empty() ? "" : " ") + variant.variantSKU;
    return text;
}

class ProductDatabase : public testing::Test, public ReferenceWorld {
protected:
    std::string path = engine::JoinPath(application.FilesFolder(), "test.db");

    void Change(const char* statements) {
        sqlite3* file = nullptr;
        ASSERT_EQ(sqlite3_open(path.c_str(), &file), SQLITE_OK);
        char* error = nullptr;
        EXPECT_EQ(sqlite3_exec(file, statements, nullptr, nullptr, &error), SQLITE_OK) << error;
        sqlite3_close(file);
    }
    ProductDatabase() { EXPECT_TRUE(engine::WriteFileAtomically(path, ShippedDatabase())); }
};

TEST_F(ProductDatabase, SearchesTheCatalogue) {
    DatabaseController database(path);
    struct Case {
        const char* name;
        Filter filter;
        const char* found;
    };
    const Case cases[] = {
        {"a product comes in its main colour", {.categories = {"SHORTS"}, .sports = {"BASKETBALL"}}, "TI-01 VO-01"},
        {"a total look has colours of its own", {.categories = {"T-SHIRT"}, .totalLooks = {"TL1"}}, "AR-02"},
        {"one colour, wherever it is", {.genres = {"JUNIOR"}, .categories = {"T-SHIRT"}, .colors = {"02"}}, "HO-02"},
        {"both colours first, then those that begin with one",
         {.categories = {"T-SHIRT"}, .colors = {"01", "09"}, .totalLooks = {"TL1"}},
         "AR-09 AR-01"},
        {"genres by part of their name",
         {.genres = {"woman"}, .categories = {"T-SHIRT"}, .sports = {"SOCCER"}},
         "FI-01"},
        {"names", {.name = "fiamma"}, "FI-01"},
        {"values are never part of the statement", {.name = "' OR '1'='1"}, ""},
    };
    for (const Case& c : cases) EXPECT_EQ(SKUsOf(database.getFilteredVariants(c.filter)), c.found) << c.name;
    EXPECT_THAT(database.getFilteredVariants(Filter()), SizeIs(24)) << "one a family";
}

TEST_F(ProductDatabase, FindsVariants) {
    DatabaseController database(path);
    const auto shirt = database.getFullVariantWithSKU("AR-01");
    ASSERT_TRUE(shirt);
    EXPECT_EQ(shirt->variantFamilyName, "Aria");
    EXPECT_EQ(shirt->variantColor1Code, "01");
    EXPECT_THAT(shirt->variantMD5Front, SizeIs(32)) << "kits tell by it that a picture has changed";
    EXPECT_EQ(database.getFullVariantWithSKU("AR-09")->variantWarning, "PT-EM-S|PT-EM-M") << "patches to avoid";
    EXPECT_EQ(database.getFullVariantWithSKU("AR-00")->variantSKU, "AR-01") << "replaced in 2024";
    EXPECT_EQ(database.getFullVariantWithSKU("DA-99")->variantSKU, "DA-02") << "will be replaced in 2099";
    EXPECT_FALSE(database.getFullVariantWithSKU("nothing"));
    Fill("CatalogSKUUpdate",
         "LongSKUName,LegacySKU,NewSKU,UpdateDate\nNow,AR-01,AR-77,01/06/2024\nLater,AR-77,AR-78,01/06/2099\n");
    EXPECT_EQ(database.getFullVariantWithSKU("AR-77")->variantSKU, "AR-01") << "will be replaced once more";

    const Variants colours = database.getAllFullVariantsFromSku("AR-01");
    EXPECT_THAT(colours, SizeIs(10)) << "five colours, two sports";
    EXPECT_THAT(DatabaseController::getVariantsWithoutSportsDuplicates(colours), SizeIs(5));
    EXPECT_THAT(database.getAllFullVariantsFromSku("nothing"), IsEmpty());
    EXPECT_EQ(SKUsOf(database.getAllVariantsNotYetAvailable({"AR-01", "AR-05", "AR-05"}, "2026-12-26")), "AR-05");
    EXPECT_EQ(SKUsOf(database.getAllVariantsNotYetAvailable({"AR-05"}, "2099-01-01")), "") << "on that very day";

    const auto areas = database.getAreasFromSKU("AR-01");
    ASSERT_THAT(areas, SizeIs(5));
    EXPECT_TRUE(areas[1].IsLogoUnicoFronte());
    EXPECT_EQ(areas[0].AreaCenterVector(), glm::vec2(0.35f, 0.70f));

    EXPECT_TRUE(database.LastYearColumnExists());
    EXPECT_EQ(database.GetLastYearFieldFromSKU("DA-04")->variantLastYear, "2024");
    EXPECT_EQ(database.getDistinctColorsInSport("SOCCER")[1].variantColor1Code, "02");
    EXPECT_THAT(database.getDistinctTotalLook(), SizeIs(3));
    EXPECT_THAT(database.getDistinctSport(), SizeIs(4));
    EXPECT_THAT(database.getDistinctCategory(), SizeIs(6));
}

TEST_F(ProductDatabase, KnowsWhichSKUsExist) {
    Change(
        "DELETE FROM NNProductSport WHERE FamilyFID = 'FAM02';"
        "UPDATE Product SET MainColorSKU = 'gone' WHERE FamilyID = 'FAM04'");
    DatabaseController database(path);
    EXPECT_TRUE(database.CheckIfSKUExist("AR-01"));
    EXPECT_TRUE(database.CheckIfMainColorSkuOfSkuExist("AR-05"));
    EXPECT_FALSE(database.CheckIfSKUExist("BR-01")) << "its product belongs to no sport";
    EXPECT_TRUE(database.getFullVariantWithSKU("BR-01"));
    EXPECT_FALSE(database.CheckIfMainColorSkuOfSkuExist("DA-04"));
}

TEST_F(ProductDatabase, ReadsAFileInWalMode) {
    Change("PRAGMA journal_mode = WAL");
    EXPECT_TRUE(DatabaseController(path).CheckIfSKUExist("AR-01"));
}

TEST(VariantAreas, ReadTheirNumbers) {
    engine::World world;
    struct Case {
        const char* text;
        glm::vec3 read;
        const char* error;
    };
    for (const Case& c : {Case{"0|0|90", {0, 0, 90}, ""}, Case{"0|90", {}, "0|90"}, Case{"  ", {}, ""},
                          Case{"1|x|2", {}, ""}, Case{"1.5|-2|3", {1.5f, -2, 3}, ""}}) {
        engine::LogBook::Shared().Clear();
        Ostrel2D::Model::VariantArea area;
        area.AreaRot = c.text;
        EXPECT_EQ(area.AreaRotVector(), c.read) << c.text;
        EXPECT_EQ(engine::LogBook::Shared().Has(engine::LogLevel::Error, c.error), *c.error != 0) << c.text;
    }
}

// --- its file

class DatabaseManager : public testing::Test, public ReferenceWorld {
protected:
    AssetBundleManager& bundles = Add<AssetBundleManager>();
    SQLiteDatabaseManager& manager = Add<SQLiteDatabaseManager>();
    std::string path = engine::JoinPath(application.FilesFolder(), SQLiteDatabaseManager::databaseFileName);
    std::string answers;

    void Prepare() {
        manager.OnDatabaseLoaded = [this](bool isReady) { answers += isReady ? "ready " : "failed "; };
        manager.InitSQLiteDatabase();
        Headless::Run(2);
        for (int i = 0; i < 200 && bundles.IsBusy(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(5)), Step();
        Headless::Run(1);
    }
    void Serve(const std::string& database) {
        Configure("V", "1");
        bundles.ABManifestManager().CompareLocalABManifestWithRemote({"", "1", {{"database2d.bundle", "2"}}});
        const std::string url = bundles.Get2DProductDatabaseURL();
        pages[url.substr(std::string("http://content").size(), url.find('?') - std::string("http://content").size())] =
            engine::WriteBundle("database2d.bundle",
                                {{{"Ostrel2DDatabaseFile.bytes", "bytes", "", "file"}, database},
                                 {{"Db2DInfo.asset", "data", "Database2DInfo", "info"}, R"({"dbHash":"NEW"})"}});
    }
};

TEST_F(DatabaseManager, OfflineTakesTheShippedCopyOnce) {
    Prepare();
    EXPECT_EQ(answers, "ready ");
    EXPECT_EQ(engine::ReadFileOrEmpty(path), ShippedDatabase()) << "byte for byte";
    EXPECT_TRUE(manager.getFullVariantWithSKU("AR-01"));
    Prepare();
    EXPECT_EQ(answers, "ready ready ");
    EXPECT_EQ(manager.TestFamilyIDsAreas(), "");
}

TEST_F(DatabaseManager, OnlineTakesTheServersCopy) {
    ASSERT_TRUE(engine::WriteFileAtomically(path, "old"));
    Serve(ShippedDatabase());
    Prepare();
    EXPECT_EQ(answers, "ready ");
    EXPECT_EQ(engine::ReadFileOrEmpty(path), ShippedDatabase());
    EXPECT_EQ(manager.GetDatabase2DInfo().GetDbHash(), "NEW");
    EXPECT_FALSE(bundles.LoadedBundleContainsURL(bundles.Get2DProductDatabaseURL()));
}

// Whatever goes wrong, the file of the last start stays, and nobody believes that all is well.
TEST_F(DatabaseManager, AFailedInstallationKeepsTheOldFile) {
    const std::string database = ShippedDatabase();
    for (const std::string& damaged : {std::string(), std::string("<html>"), database.substr(0, database.size() / 2)}) {
        ASSERT_TRUE(engine::WriteFileAtomically(path, "old"));
        EXPECT_FALSE(manager.SaveDatabaseOnPersistentDataPathFromBytes(damaged));
        EXPECT_EQ(engine::ReadFileOrEmpty(path), "old");
        EXPECT_TRUE(manager.isDbError);
    }
    for (int step = 1;; ++step) {
        const engine::InterruptedFileSystem disk(step, engine::Interruption::Fail);
        const bool isSaved = manager.SaveDatabaseOnPersistentDataPathFromBytes(database);
        const std::string file = engine::ReadFileOrEmpty(path);
        EXPECT_TRUE(file == database || (!isSaved && file == "old")) << "failed at step " << step;
        if (!disk.Happened()) break;
    }
}

TEST_F(DatabaseManager, AnUnreadableDownloadIsAFailure) {
    ASSERT_TRUE(engine::WriteFileAtomically(path, ShippedDatabase()));
    Serve(ShippedDatabase().substr(0, 5000));
    Prepare();
    EXPECT_EQ(answers, "failed ");
    EXPECT_FALSE(manager.isDownloadingDb);
    EXPECT_EQ(engine::ReadFileOrEmpty(path), ShippedDatabase());
    Serve(ShippedDatabase());
}

TEST_F(DatabaseManager, NoDamagedPageGetsThrough) {
    const std::string database = ShippedDatabase();
    constexpr size_t kPage = 4096;
    for (size_t start = 0; start < database.size(); start += kPage)
        EXPECT_FALSE(
            manager.SaveDatabaseOnPersistentDataPathFromBytes(std::string(database).replace(start, kPage, kPage, 'x')))
            << "page " << start / kPage;
}

TEST_F(DatabaseManager, OnAFullDiskThePresentFileServes) {
    ASSERT_TRUE(engine::WriteFileAtomically(path, ShippedDatabase()));
    Serve(ShippedDatabase());
    const engine::InterruptedFileSystem disk(1, engine::Interruption::Stop);
    Prepare();
    EXPECT_EQ(answers, "ready ");
    EXPECT_EQ(manager.GetDatabase2DInfo().GetDbHash(), "NEW");
}

// Its kits were made with products that are not here.
TEST_F(DatabaseManager, TheFormerVersionsFileOnlyStandsInForThatOfAnother) {
    ASSERT_TRUE(engine::WriteFileAtomically(path, ShippedDatabase()));
    Connection::Self().CurrentDatabaseVersion = "V_2";
    bundles.ABManifestManager().CompareLocalABManifestWithRemote({"", "1", {{"database2d.bundle", "2"}}});
    for (const bool hasArrived : {false, true}) {
        bundles.ABManifestManager().SetABDownloaded("database2d.bundle", hasArrived);
        manager.isDbInitialized = false;
        Prepare();
        EXPECT_EQ(Connection::Self().HasNewer2DProducts(), !hasArrived);
    }
}

TEST_F(DatabaseManager, OfflineAnUnreadableFileCountsAsMissing) {
    ASSERT_TRUE(engine::WriteFileAtomically(path, ShippedDatabase().substr(0, 5000)));
    Prepare();
    EXPECT_EQ(answers, "ready ");
    EXPECT_EQ(engine::ReadFileOrEmpty(path), ShippedDatabase());
}

}  // namespace
}  // namespace ostrel
