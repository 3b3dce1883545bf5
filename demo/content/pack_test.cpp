#include "demo/content/pack.h"

#include <gmock/gmock.h>
#include <sqlite3.h>

#include "demo/content/database2d.h"
#include "demo/content/garments/garments.h"
#include "demo/content/pictures.h"
#include "demo/content/table.h"
#include "demo/content/work.h"
#include "engine/core/files/bundle.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/temporary_folder.h"

namespace ostrel::content {
namespace {

namespace fs = std::filesystem;

// A whole pack with small pictures and coarse garments.
void Build(const fs::path& folder, int threads) {
    DrawPictures({}, folder / "pictures", threads, 48);
    BuildGarments({folder / "garments", threads, true});
    BuildPack({{}, folder / "pictures", folder / "garments", folder / "pack", threads});
}

std::map<std::string, std::string> DigestsOf(const fs::path& folder) {
    std::map<std::string, std::string> digests;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) digests[fs::relative(entry.path(), folder)] = engine::Md5UpperOfFile(entry.path());
    return digests;
}

class Pack : public testing::Test {
protected:
    static void SetUpTestSuite() {
        s_folder = new engine::TemporaryFolder;
        Build(s_folder->Path(), 4);
    }
    static void TearDownTestSuite() { delete s_folder; }

    static fs::path Folder() { return fs::path(s_folder->Path()) / "pack"; }
    static fs::path BundleFolder() { return Folder() / "pkgs/V_5_7/AB_ANDROID"; }

    static engine::Bundle Open(const std::string& name) {
        std::string error;
        std::optional<engine::Bundle> bundle = engine::Bundle::OpenFile(BundleFolder() / (name + ".bundle"), &error);
        if (!bundle) throw std::runtime_error(name + ": " + error);
        return *bundle;
    }

    static engine::TemporaryFolder* s_folder;
};
engine::TemporaryFolder* Pack::s_folder = nullptr;

// The rows of a query, cells joined by blanks.
std::vector<std::string> Select(sqlite3* database, const std::string& query) {
    std::vector<std::string> rows;
    auto add = [](void* out, int count, char** cells, char**) {
        std::string row;
        for (int i = 0; i < count; ++i) row += (i ? " " : "") + std::string(cells[i] ? cells[i] : "");
        static_cast<std::vector<std::string>*>(out)->push_back(row);
        return 0;
    };
    EXPECT_EQ(sqlite3_exec(database, query.c_str(), add, &rows, nullptr), SQLITE_OK) << sqlite3_errmsg(database);
    return rows;
}

std::shared_ptr<sqlite3> OpenDatabase(std::string& bytes) {
    sqlite3* database = nullptr;
    sqlite3_open(":memory:", &database);
    sqlite3_deserialize(database, "main", reinterpret_cast<unsigned char*>(bytes.data()), sqlite3_int64(bytes.size()),
                        sqlite3_int64(bytes.size()), SQLITE_DESERIALIZE_READONLY);
    return {database, sqlite3_close};
}

TEST_F(Pack, IsTheSameBytesEachTime) {
    engine::TemporaryFolder other;
    Build(other.Path(), 3);
    EXPECT_EQ(DigestsOf(Folder()), DigestsOf(fs::path(other.Path()) / "pack"));
}

TEST_F(Pack, DatabaseHasNoLooseEnds) {
    std::string bytes = Open("database2d").Read("Ostrel2DDatabaseFile").value();
    std::shared_ptr<sqlite3> database = OpenDatabase(bytes);
    EXPECT_THAT(Select(database.get(), "SELECT COUNT(*) FROM Variant UNION ALL SELECT COUNT(*) FROM Area"),
                testing::ElementsAre("74", "274"));
    for (const char* query : {
             "SELECT SKU FROM Variant WHERE FamilyFID NOT IN (SELECT FamilyID FROM Product)",
             "SELECT SKU FROM Variant WHERE Color1FID NOT IN (SELECT ColorID FROM Color)",
             "SELECT SKU FROM Variant WHERE Color2FID NOT IN (SELECT ColorID FROM Color)",
             "SELECT SKU FROM Variant WHERE VariantName_It = '' OR VariantName_En = '' OR AvailableSizes_It = ''",
             "SELECT FamilyID FROM Product WHERE MainColorSKU NOT IN (SELECT SKU FROM Variant)",
             "SELECT FamilyID FROM Product WHERE GenreFID NOT IN (SELECT GenreID FROM Genre)",
             "SELECT FamilyID FROM Product WHERE FamilyID NOT IN (SELECT FamilyFID FROM NNProductSport)",
             "SELECT FamilyID FROM Product WHERE FamilyID NOT IN (SELECT FamilyFID FROM NNProductCategory)",
             "SELECT SportFID FROM NNProductSport WHERE SportFID NOT IN (SELECT SportID FROM Sport)",
             "SELECT CategoryFID FROM NNProductCategory WHERE CategoryFID NOT IN (SELECT CategoryID FROM Category)",
             "SELECT VariantSKU FROM Area WHERE VariantSKU NOT IN (SELECT SKU FROM Variant)",
             // An area lies on the back only when its name begins with B and holds none of these capitals.
             "SELECT AreaName FROM Area WHERE AreaName GLOB 'B*[FRL]*' OR AreaName NOT GLOB '[FB]*'",
         })
        EXPECT_THAT(Select(database.get(), query), testing::IsEmpty()) << query;
}

TEST_F(Pack, EveryPictureOfTheDatabaseIsInItsBundle) {
    std::string bytes = Open("database2d").Read("Ostrel2DDatabaseFile").value();
    std::shared_ptr<sqlite3> database = OpenDatabase(bytes);
    auto pictures = Select(database.get(),
                           "SELECT lower(FamilyFID), ImageFront, MD5Front FROM Variant UNION ALL "
                           "SELECT lower(FamilyFID), ImageBack, MD5Back FROM Variant WHERE ImageBack != ''");
    EXPECT_EQ(pictures.size(), 74 + 71);
    for (const std::string& row : pictures) {
        std::vector<std::string> cells = Pieces(row, ' ');
        std::optional<std::string> picture =
            Open("products2d/" + cells[0]).Read(cells[1].substr(0, cells[1].find('.')));
        EXPECT_EQ(engine::Md5Upper(picture.value_or("")), cells[2]) << row;
    }
}

TEST_F(Pack, ManifestListsEveryBundle) {
    std::string manifest = ReadText(BundleFolder() / "AssetBundles_PlatformManifest_AB_ANDROID.json");
    for (const auto& [file, digest] : DigestsOf(BundleFolder())) {
        if (!file.ends_with(".bundle")) continue;
        std::string entry = R"({"Name":")" + file + R"(","Hash":")" + Md5Lower(ReadText(BundleFolder() / file)) + "\"}";
        EXPECT_THAT(manifest, testing::HasSubstr(entry));
    }
}

TEST_F(Pack, ConfigurationHasAllEnvironments) {
    std::string text = ReadText(Folder() / "pkgs/PlatformConfigs/ANDROID.json");
    for (const char* part : {R"("ALPHA":{)", R"("DEVELOP":{)", R"("PROD":{)", R"("INTERNAL_TEST_2":{)", R"("99.0.0")",
                             R"("PACKAGE_VERSION":"")", R"(GENERATION_ENABLED":true)", R"("CSV_VERSION":"4")"})
        EXPECT_THAT(text, testing::HasSubstr(part));
}

// The database grows to tens of thousands of variants: whatever is joined to them has to be found through an index.
TEST(Database2D, JoinsThroughIndexes) {
    std::string bytes = WriteDatabase2D(ReadCatalogue({}));
    std::shared_ptr<sqlite3> database = OpenDatabase(bytes);
    const std::string joined =
        "EXPLAIN QUERY PLAN SELECT * FROM Variant LEFT JOIN Color ON ColorID = Color1FID "
        "LEFT JOIN Product ON FamilyID = Variant.FamilyFID "
        "LEFT JOIN NNProductSport AS s ON s.FamilyFID = FamilyID LEFT JOIN Sport ON SportID = SportFID "
        "LEFT JOIN NNProductCategory AS c ON c.FamilyFID = FamilyID LEFT JOIN Category ON CategoryID = CategoryFID "
        "LEFT JOIN Genre ON GenreID = GenreFID ";
    for (const auto& [condition, scans] : {std::pair("", 1), {"WHERE SKU = 'AR-01'", 0}}) {
        std::vector<std::string> plan = Select(database.get(), joined + condition);
        EXPECT_EQ(std::ranges::count_if(plan, [](auto& step) { return step.find("SCAN") != std::string::npos; }), scans)
            << testing::PrintToString(plan);
    }
    EXPECT_THAT(Select(database.get(), "EXPLAIN QUERY PLAN SELECT * FROM Area WHERE VariantSKU = 'AR-01'"),
                testing::ElementsAre(testing::HasSubstr("AreaVariant")));
}

}  // namespace
}  // namespace ostrel::content
