#include "demo/content/pack.h"

#include <gmock/gmock.h>
#include <sqlite3.h>

#include "demo/content/catalog3d.h"
#include "demo/content/database2d.h"
#include "demo/content/garments/garments.h"
#include "demo/content/pictures.h"
#include "demo/content/table.h"
#include "demo/content/work.h"
#include "engine/core/files/bundle.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/temporary_folder.h"
#include "engine/core/records/json.h"

namespace ostrel::content {
namespace {

namespace fs = std::filesystem;

// A whole pack with small pictures.
void Build(const fs::path& folder, const fs::path& garments, int threads) {
    DrawPictures({}, folder / "pictures", threads, 48);
    BuildPack({{}, folder / "pictures", garments, folder / "pack", threads});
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
        BuildGarments({Garments(), 4, true});
        Build(s_folder->Path(), Garments(), 4);
    }
    static void TearDownTestSuite() { delete s_folder; }

    static fs::path Garments() { return fs::path(s_folder->Path()) / "garments"; }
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
    Build(other.Path(), Garments(), 3);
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

std::set<std::string> Words(const Table& table, const std::string& column) {
    std::set<std::string> words;
    for (size_t row = 0; row < table.Rows(); ++row) words.insert(PlainColour(table.At(row, column)));
    return words;
}

// What the program asks for when it shows a product, by the names that it makes up from the description.
std::vector<std::string> AssetsOf(const CustomMetadata& product) {
    std::vector<std::string> names{"_PREFAB.prefab", "_AREAMAP.png", "_AREAMAP_OUTLINE.png", "_SEAMS.png"};
    if (product.sportID == OstrelSport::RUGBY) names.push_back("_STITCHING.png");
    for (const auto& design : product.Templates)
        if (design->NumberOfColors > 0) names.push_back("_" + design->ID + "_RGBA.png");
    for (std::string& name : names) name = product.productID + name;
    return names;
}

TEST_F(Pack, EveryConfigurableProductHasItsAssetsColoursAndTexts) {
    std::string text = Open("customproductscatalog").Read("CustomProductsCatalog.asset").value();
    Catalog3D catalog = engine::json::Read<Catalog3D>(text).value();
    EXPECT_EQ(catalog.customProducts.size(), 16u);
    std::string texts = ReadText("data/texts/appCatalog.json");
    std::set<std::string> words = Words(Table("data/reference/ProductsCatalog.csv"), "KEY");
    std::set<std::string> colours = Words(Table("data/reference/Colors.csv"), "COLORNUMBER");
    std::set<std::string> palettes = Words(Table("data/reference/ColorPalettes.csv"), "PaletteID");
    engine::Bundle icons = Open("products3d/templateicons");
    auto expectText = [&](std::string key) {
        std::ranges::transform(key, key.begin(), [](unsigned char c) { return char(std::toupper(c)); });
        EXPECT_THAT(texts, testing::HasSubstr("{\"key\":\"" + key + "\""));
    };
    for (const CatalogEntry& entry : catalog.customProducts) {
        const CustomMetadata& product = *entry.metadata;
        SCOPED_TRACE(product.productID);
        std::string sport = product.sportID == OstrelSport::RUGBY ? "rugby" : "football", name = product.productName;
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
        engine::Bundle bundle = Open("products3d/" + sport + "/" + name);
        for (const std::string& asset : AssetsOf(product)) EXPECT_TRUE(bundle.Find(asset)) << asset;
        EXPECT_TRUE(Open("products3d/" + sport + "/producticons").Find(product.productID + "_ICON.png"));
        for (const auto& design : product.Templates) EXPECT_TRUE(icons.Find(design->ID + "_TEMPLATE_ICON"));

        for (const auto& area : product.AreeColore) {
            EXPECT_TRUE(colours.contains(area->DefaultColorID)) << area->DefaultColorID;
            EXPECT_TRUE(palettes.contains(area->ColorPaletteID)) << area->ColorPaletteID;
            expectText("AREACOLORENAME_" + area->Name.substr(0, area->Name.find('_')));
        }
        for (const auto& area : product.AreePatch) expectText("AREAPATCHNAME_" + area->Name);
        for (const auto& hero : product.DefaultHeroesData)
            expectText("HERONAME_" + hero->Name.substr(hero->Name.rfind('_') + 1));
        for (const std::string& word : {product.fitting, product.material, product.fabric, product.neck, product.size})
            EXPECT_TRUE(word.empty() || words.contains(word)) << word;
    }
    Table limits("data/reference/CustomAreaLogoConstraints.csv");
    for (size_t row = 0; row < limits.Rows(); ++row) {
        std::vector<std::string> names = Pieces(limits.At(row, "ProductIDAreaID"), '_');
        auto isProduct = [&](const CatalogEntry& entry) { return entry.metadata->productID == names[0]; };
        auto entry = std::ranges::find_if(catalog.customProducts, isProduct);
        ASSERT_NE(entry, catalog.customProducts.end());
        EXPECT_THAT(entry->metadata->AreePatch,
                    testing::Contains(testing::Pointee(testing::Field(&CustomMetadata_AreaPatch::Name, names[1]))));
    }
}

TEST_F(Pack, EarlierCatalogLiesUnderItsOwnDigest) {
    std::vector<fs::path> archived(fs::directory_iterator(Folder() / "pkgs/CustomCatalogArchive"), {});
    ASSERT_EQ(archived.size(), 1u);
    std::string text = engine::Bundle::OpenFile(archived[0]).value().Read("CustomProductsCatalog").value();
    Catalog3D catalog = engine::json::Read<Catalog3D>(text).value();
    EXPECT_EQ(catalog.catalogHash, archived[0].stem());
    catalog.catalogHash.clear();
    EXPECT_EQ(engine::Md5Upper(engine::json::Write(catalog)), archived[0].stem());
    EXPECT_THAT(text, testing::HasSubstr("SPLIT"));
}

TEST_F(Pack, CarriesWhatTheProgramStartsWith) {
    for (const char* file : {"database2d.bundle", "customproductscatalog.bundle", "configuration.json", "textiles.json",
                             "textiles/TEXTILE_14.png", "mannequins.json", "mannequins/m.glb", "mannequins/f.glb",
                             "xlsx_template.tgz", "pictures/mode_kits.png", "pictures/sport_FOOTBALL.png"})
        EXPECT_TRUE(fs::exists(Folder() / "builtin" / file)) << file;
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
