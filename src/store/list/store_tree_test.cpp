#include "store/list/store_tree.h"

#include <gmock/gmock.h>

#include "accounts/users/test_accounts.h"
#include "engine/core/text/text.h"

namespace ostrel::OstrelStoreListUtilities {
namespace {

// "EUROPA/IT/LAZIO:1,2"
std::vector<std::string> Outline(const AreaList& tree) {
    std::vector<std::string> lines;
    for (const Continent& continent : tree._Continents)
        for (const Country& country : continent._Countries)
            for (const Region& region : country._Regions) {
                std::vector<std::string> ids;
                for (const Shop& shop : region.Shop) ids.push_back(shop.ShopID);
                lines.push_back(continent._ContinentName + "/" + country._CountryName + "/" + region._Region + ":" +
                                engine::Join(ids, ","));
            }
    return lines;
}

TEST(StoreTree, ShopsArePlacedInTheOrderOfTheReply) {
    StoreListResponse reply;
    for (const char* shop :
         {"1|TR|Ege", "2|IT|Lazio", "3|NO|Oslo", "4|IT|LAZIO", "5|IT| - ", "6|XX|Far", "7|IT|Lazio"}) {
        const auto words = engine::Split(shop, "|");
        reply.storeInfos.push_back({.shop = words[0], .country = words[1], .region_area = words[2]});
    }
    StoreListRules rules{.storeNamesToDrop = {"7"},
                         .continents = {{"EUROPA", {"IT", "TR", "NO_COUNTRY"}}, {"ASIA", {"TR"}}}};
    EXPECT_THAT(Outline(GenerateStoreList(reply, rules)),
                testing::ElementsAre("ASIA/TR/EGE:1", "EUROPA/IT/LAZIO:2,4", "EUROPA/NO_COUNTRY/OSLO:3"));

    rules.dropSpecifiedStoreNames = rules.dropInvalidRegionAreaStores = false;
    const AreaList all = GenerateStoreList(reply, rules);
    EXPECT_THAT(RegionsOf(all, "EUROPA", "IT"), testing::ElementsAre("LAZIO", " - "));
    EXPECT_EQ(ShopsOf(all, "EUROPA", "IT", "LAZIO").size(), 3u);
}

TEST(StoreTree, TheToolWritesWhatTheWizardReadsOffline) {
    AccountsWorld world;
    std::optional<std::string> written;
    const auto create = [&](const char* password) {
        GetAndCreateStoreList({"http://demo/api", "/login", "/stores"}, "aldo.agent", password,
                              [&](const std::string& path) { written = path; });
        world.Run(1);
    };
    create("wrong");
    EXPECT_EQ(written, "");
    EXPECT_FALSE(LoadLocallySavedStoreList());
    create("demo");
    const auto tree = LoadLocallySavedStoreList();
    ASSERT_TRUE(tree);
    EXPECT_THAT(Outline(*tree), testing::Contains(testing::StartsWith("EUROPA/IT/EMILIA-ROMAGNA:1001")));
}

TEST(StoreTree, OnlyWebAddressesAreOpened) {
    const std::pair<const char*, const char*> cases[] = {
        {"HTTP://shop.example/a?b", "HTTP://shop.example/a?b"},
        {" www.shop.example ", "https://www.shop.example"},
        {"shop.example:8443/it", "https://shop.example:8443/it"},
        {"file:///etc/passwd", ""},
        {"javascript:alert(1)", ""},
        {"/home/anna/run.sh", ""},
        {"", ""},
    };
    for (const auto& [given, opened] : cases) EXPECT_EQ(WebAddressOf({.ShopURL = given}), opened) << given;
}

}  // namespace
}  // namespace ostrel::OstrelStoreListUtilities
