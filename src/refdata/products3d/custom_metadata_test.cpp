/*
 * Checks how a product's heroes are chosen for a template, which side a patch camera stands for,
 * and how the range of products is loaded, ordered and looked up. The first two tests build their
 * data by hand and need no world. The others run on ProductRange, which adds the bundle manager
 * and then the metadata manager, and steps through frames in Load() while bundles are busy. Order
 * counts there: the listener and the served page go in before the Load() that should notice them.
 */
#include <gmock/gmock.h>

#include "engine/core/files/files.h"
#include "engine/core/records/json.h"
#include "refdata/products3d/custom_metadata_manager.h"
#include "refdata/test_world.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

using Group = CustomMetadata_Hero::HeroGroup;

// One-character names let NamesOf show both the choice and the order of the heroes in one short
// string.
CustomMetadata::HeroMeta Hero(const std::string& name, Group group) {
    auto hero = std::make_shared<CustomMetadata_Hero>();
    hero->Name = name;
    hero->Group = group;
    return hero;
}

std::string NamesOf(const std::vector<CustomMetadata::HeroMeta>& heroes) {
    std::string names;
    for (const auto& hero : heroes) names += hero->Name;
    return names;
}

TEST(ProductDescription, ATemplatesHeroesReplaceThoseOfTheirGroup) {
    CustomMetadata product;
    product.defaultTemplateID = "DEFAULT";
    // The groups interleave, so putting heroes in order of group moves c before b and can be told
    // from the stored order.
    product.DefaultHeroesData = {Hero("a", Group::FRONT), Hero("b", Group::BACK), Hero("c", Group::FRONT)};
    const auto add = [&](const char* id, std::vector<CustomMetadata::HeroMeta> heroes) {
        product.Templates.push_back(std::make_shared<CustomMetadata_Template>(id));
        product.Templates.back()->HeroOverrides = std::move(heroes);
    };
    add("DEFAULT", {Hero("x", Group::FRONT)});
    add("PLAIN", {});
    add("ONE", {Hero("1", Group::FRONT)});
    add("MORE", {Hero("2", Group::SLEEVE), Hero("3", Group::BACK)});
    struct Case {
        const char *templateID, *heroes;
    };
    // DEFAULT is the default template: the product's own heroes come back as stored, and x does
    // not show. Other ids give the heroes by group: front, back, sleeve. ONE puts 1 in place of
    // both a and c and keeps b; MORE keeps a and c, swaps b for 3 and adds 2. An id without a
    // template gives the same as PLAIN, which overrides nothing.
    for (const Case& c : {Case{"DEFAULT", "abc"}, Case{"PLAIN", "acb"}, Case{"ONE", "1b"}, Case{"MORE", "ac32"},
                          Case{"unknown", "acb"}})
        EXPECT_EQ(NamesOf(product.GetHeroesMeta(c.templateID)), c.heroes) << c.templateID;
    // Defaults first, then the overrides of each template in the order they were added. Here x
    // counts too.
    EXPECT_EQ(NamesOf(product.GetAllHeroesMeta()), "abcx123");
    // A hero that only a template has is found by name as well; an unknown name gives null.
    EXPECT_EQ(product.GetHeroMetadata("3")->Group, Group::BACK);
    EXPECT_FALSE(product.GetHeroMetadata("4"));
}

TEST(ProductDescription, SidesOfPatchAreas) {
    using Camera = CameraPositionEnum;
    // A shoulder counts as front or back, not as left or right, while an armpit goes with its
    // side. The number cast in at the end gives FRONT.
    const std::pair<Camera, CustomLogoPosition> cases[] = {
        {Camera::SHIRT_FRONT_NECK, CustomLogoPosition::FRONT},
        {Camera::SHIRT_RIGHT_FRONT_SHOULDER, CustomLogoPosition::FRONT},
        {Camera::SHIRT_LEFT_BACK_SHOULDER, CustomLogoPosition::BACK},
        {Camera::SHIRT_RIGHT_ARMPIT, CustomLogoPosition::RIGHT},
        {Camera::SOCKS_LEFT_SIDE, CustomLogoPosition::LEFT},
        {static_cast<Camera>(999), CustomLogoPosition::FRONT}};
    for (const auto& [camera, side] : cases) {
        CustomMetadata_AreaPatch area;
        area.Camera = camera;
        EXPECT_EQ(area.ConvertCameraPositionInPatchPosition(), side) << engine::MemberName(camera);
    }
}

class ProductRange : public testing::Test, public ReferenceWorld {
protected:
    // Declared before the metadata manager and so added first, since members are initialised in
    // the order of their declaration.
    AssetBundleManager& bundles = Add<AssetBundleManager>();
    CustomMetadataManager& manager = Add<CustomMetadataManager>();

    // Steps at most 200 times with 5 ms before each, so it waits about a second, and then runs one
    // more frame. Bundles that are still busy by then are not reported here; the expectations
    // after the call have to show it.
    void Load() {
        Headless::Run(1);
        for (int i = 0; i < 200 && bundles.IsBusy(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(5)), Step();
        Headless::Run(1);
    }
    std::shared_ptr<CustomProductsCatalog> Catalog(
        std::initializer_list<std::pair<const char*, OstrelSport>> products) {
        auto catalog = std::make_shared<CustomProductsCatalog>();
        for (const auto& [id, sport] : products) {
            auto entry = std::make_shared<CustomProductCatalogEntry>();
            entry->metadata = std::make_shared<CustomMetadata>();
            entry->metadata->productID = id;
            entry->metadata->sportID = sport;
            // The size is taken before the entry goes in, so neighbours share an order in pairs:
            // 5, 5, 4, 4, 3 for five products.
            entry->metadata->productDisplayOrder = 5 - int(catalog->customProducts.size()) / 2;
            catalog->customProducts.push_back(entry);
        }
        return catalog;
    }
};

TEST_F(ProductRange, ComesFromTheServerElseFromWhatShips) {
    std::vector<bool> loads;
    // Added before Load(), so that the first notice is caught too.
    manager.OnCustomMetaCatalogLoadedCallback.Add(&manager, [&](bool isFromServer) { loads.push_back(isFromServer); });
    Load();
    EXPECT_THAT(loads, ElementsAre(false));
    EXPECT_TRUE(Connection::Self().HasNewer3DProducts()) << "what ships only stands in for them";
    EXPECT_TRUE(manager.CustomCatalogLoaded());
    // Without the fourth argument one product fewer is listed, 15 instead of 16.
    EXPECT_THAT(manager.GetAllCustomMetadata(OstrelSport::NONE, CustomProductType::NONE, OstrelGender::ANY),
                SizeIs(15));
    EXPECT_THAT(manager.GetAllCustomMetadata(OstrelSport::NONE, CustomProductType::NONE, OstrelGender::ANY, true),
                SizeIs(16));
    EXPECT_EQ(manager.GetProductOnlineStatus("SH199"), CustomProductCatalogStatus::OFFLINE);
    const auto groups = manager.GetProductAllAreaColoreMetaCollectionsByCategory("SH101");
    ASSERT_FALSE(groups.empty());
    EXPECT_EQ(groups.back().category, Enums::AreaColoreCategory::INSERTS);

    bundles.ABManifestManager().CompareLocalABManifestWithRemote({"", "1", {{"customproductscatalog.bundle", "2"}}});
    const std::string url = bundles.GetCustomProductsCatalogBundleURL();
    const size_t begin = std::string("http://content").size();
    // Keeps the path alone: the fourteen characters of scheme and host go, and so does the query.
    // Without a question mark find gives npos, and substr runs to the end.
    pages[url.substr(begin, url.find('?') - begin)] =
        engine::WriteBundle("customproductscatalog.bundle",
                            {{{"CustomProductsCatalog.asset", "data", "CustomProductsCatalog", "catalog.json"},
                              engine::json::Write(*Catalog({{"NEW", OstrelSport::RUGBY}}))}});
    // The page has to be in place by now, because this event sets off the second load.
    Connection::Self().OnOnlineUpdateApplied.Raise();
    Load();
    EXPECT_THAT(loads, ElementsAre(false, true));
    EXPECT_FALSE(Connection::Self().HasNewer3DProducts());
    EXPECT_TRUE(manager.GetCustomLiveMetadata("NEW"));
    // The server's range replaces the shipped one and is not merged with it.
    EXPECT_FALSE(manager.GetCustomLiveMetadata("SH101"));
    EXPECT_FALSE(bundles.LoadedBundleContainsURL(url));
}

TEST_F(ProductRange, OrderAndRepeatedIds) {
    Load();
    manager.CompileDictionaries(Catalog({{"a", OstrelSport::TENNIS},
                                         {"b", OstrelSport::RUGBY},
                                         {"a", OstrelSport::PADEL},
                                         {"c", OstrelSport::RUGBY},
                                         {"d", OstrelSport::FOOTBALL}}));
    std::string order;
    for (const auto& product :
         manager.GetAllCustomMetadataWithCustomOrder(OstrelSport::NONE, CustomProductType::NONE, OstrelGender::ANY))
        order += product->productID;
    // Lowest display order first: d has 3, c has 4, a and b have 5. The second a, with 4, is left
    // out.
    EXPECT_EQ(order, "dcab");
    // Of two products with the same id the first one stays.
    EXPECT_EQ(manager.GetCustomLiveMetadata("a")->sportID, OstrelSport::TENNIS);
    // BASEBALL has no product and is left out, and RUGBY is listed once although it is named
    // twice. The remaining sports follow in the order of the catalog, with PADEL among them,
    // though its only product is the repeated a.
    manager.customOrderSports = {OstrelSport::BASEBALL, OstrelSport::RUGBY, OstrelSport::RUGBY};
    EXPECT_THAT(manager.GetAllSportsInCustomCatalogWithCustomOrder(),
                ElementsAre(OstrelSport::RUGBY, OstrelSport::TENNIS, OstrelSport::PADEL, OstrelSport::FOOTBALL));
}

// The hash comes out of saves that others made.
TEST_F(ProductRange, ArchivedVersionsAreAskedForByPlainHashes) {
    Load();
    // Counted after start-up, so that its own requests do not blur the comparison.
    const size_t before = http.Requests().size();
    int answers = 0;
    for (const char* hash : {"../../news", "A B", "", "a?b=c"})
        manager.GetArchivedCustomMetaCatalog(hash, [&](const CustomProductsCatalogPtr& catalog) {
            EXPECT_FALSE(catalog);
            ++answers;
        });
    // Gives late answers and requests time to turn up before they are counted.
    Load();
    EXPECT_EQ(answers, 4);
    EXPECT_EQ(http.Requests().size(), before);
}

}  // namespace
}  // namespace ostrel
