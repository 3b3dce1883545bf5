// Against the demo back end.
#include "accounts/users/test_accounts.h"
#include "clubshop/rules/club_shop_price_manager.h"
#include "clubshop/rules/publishing/online_shop.h"
#include "clubshop/rules/test_kits.h"
#include "foundation/text_catalog.h"
#include "patches/rules/submitted_patches.h"
#include "prices/price_manager.h"

namespace ostrel {
namespace services_test {

using namespace test;

struct Shop : AccountsWorld {
    std::shared_ptr<SavedataKit> kit = MakeKit(Enums::CSPatchWorkflow::CSLAB);
    SavedataUniform& shirt = AddProduct(AddSubkit(*kit, "Fans", Enums::SubkitCategory::MERCHANDISE), "AR-01", 11);
    PatchInfoSavedata& patch = *AddPatch(shirt, Enums::PatchTypeEnum::logo, "PT-TR-S", 1).patchProcessingData;
    ClubShopPriceManager& prices = *scene.AddChild("Kit")->Add<ClubShopPriceManager>();
    int endings = 0;

    Shop() {
        configuration.PRODUCT_PRICE_SERVICE_PATH_ABS_REL = "/default/rest/default/V1/products";
        configuration.PATCH_PRICE_SERVICE_PATH = "/patchprices";
        configuration.PUBLISH_KIT_SERVICE_PATH = "/default/rest/default/V1/kit/publish";
        configuration.PUBLISHED_KIT_SET_VISIBILITY_SERVICE_PATH = "/visibility";
        configuration.MAX_PRODUCTS_SKU_IN_PRICE_REQUEST = 1;
        scene.AddChild("Prices")->Add<PriceManager>();
        Connection::Self().SetNetworkMode(Enums::NetworkModeEnum::ONLINE);
        StartProgram();
        SignIn("anna.shop");
    }
    void Retrieve() {
        prices.RetrieveAndUpdateKitPrices(kit, [this] { ++endings; });
        Run(1);
    }
};

TEST(ClubShopPrices, EndOnceAndOutliveTheServicesTables) {
    Shop shop;
    AddProduct(*shop.kit->SubKits[0], "AR-02");  // a second batch
    shop.Retrieve();
    EXPECT_EQ(shop.endings, 1);
    PriceManager::Self()->ClearProductPriceDict();
    EXPECT_TRUE(shop.prices.SavePricesInfoInSavedata());
    EXPECT_EQ(std::pair(shop.shirt.Price, shop.patch.price), std::pair(24.9f, 3.5f));

    shop.kit->SubKits.clear();
    shop.Retrieve();
    EXPECT_EQ(shop.endings, 2);
}

TEST(ClubShopPrices, WhatWasOrderedKeepsItsPriceAndAnotherColourGetsItsOwnOnce) {
    Shop shop;
    struct Case {
        const char* sku;
        float before, after;
    };
    for (const auto& [sku, before, price] :
         {Case{"AR-01", 11, 11}, {"ZA-01", 0, 19.9f}, {"ZA-01", 18, 18}}) {  // the list has changed since
        shop.shirt.SKU = sku;
        shop.shirt.Price = before;
        EXPECT_EQ(LacksPrices(*shop.kit), before == 0);
        shop.prices.UseStoredPrices(shop.kit);
        shop.prices.RetrieveMissingPrices({});
        shop.Run(1);
        EXPECT_TRUE(shop.prices.SavePricesInfoInSavedata());
        EXPECT_EQ(shop.shirt.Price, price);
    }
}

TEST(ClubShopPrices, AColourOfTheLaboratorysLeavesTheOrderedPricesAlone) {
    for (const bool isFirst : {true, false}) {
        Shop shop;
        SavedataUniform& other = AddProduct(*shop.kit->SubKits[0], "AR-02", 12);
        shop.kit->SetPatchInfosOnSubmit(SerializePatches(*shop.kit, GroupPatches(shop.kit)));
        shop.kit->WFStatus = WorkflowStatus::REVIEW;
        (isFirst ? shop.shirt : other).SKU = isFirst ? "AR-02" : "AR-01";
        shop.prices.UseStoredPrices(shop.kit);
        EXPECT_EQ(shop.prices.Prices().OfProduct(isFirst ? "AR-02" : "AR-01"), isFirst ? 12 : 11);
        EXPECT_TRUE(shop.prices.SavePricesInfoInSavedata());  // with any edit of a patch
        EXPECT_EQ(std::pair(shop.shirt.Price, other.Price), std::pair(11.f, 12.f));

        ForgetPricesOfFormerColors(*shop.kit);
        shop.prices.UseStoredPrices(shop.kit);
        EXPECT_TRUE(shop.prices.SavePricesInfoInSavedata());
        EXPECT_EQ(std::pair(shop.shirt.Price, other.Price), isFirst ? std::pair(12.f, 12.f) : std::pair(11.f, 11.f));
    }
}

TEST(ClubShopPrices, NothingIsWrittenUnlessAllHaveArrived) {
    const std::function<void(Shop&)> troubles[] = {
        [](Shop& shop) { shop.Fail("/api/patchprices", 500); },
        [](Shop& shop) { shop.Fail("/api/default", 500); },
        [](Shop& shop) { shop.http.SetOnline(false); },
        [](Shop& shop) { shop.http.HoldReplies(true); },
        [](Shop& shop) { shop.User().PriceList.clear(); },
        [](Shop&) { Connection::Self().SetNetworkMode(Enums::NetworkModeEnum::OFFLINE); }};
    for (const auto& trouble : troubles) {
        SCOPED_TRACE(&trouble - troubles);
        Shop shop;
        trouble(shop);
        shop.Retrieve();
        shop.prices.RefreshAllPrices();
        EXPECT_EQ(shop.endings, shop.http.HeldRequests().empty() ? 1 : 0);
        EXPECT_FALSE(shop.prices.SavePricesInfoInSavedata());
        EXPECT_EQ(std::pair(shop.shirt.Price, shop.patch.price), std::pair(11.f, 1.f));
    }
}

TEST(ClubShopPrices, OnlyWhatAKitLacksIsAddedToItsStoredPrices) {
    Shop shop;
    PatchInfoSavedata& changed = *AddPatch(shop.shirt, Enums::PatchTypeEnum::logo, "PT-TR-M", 0).patchProcessingData;
    AddProduct(AddSubkit(*shop.kit, "New", Enums::SubkitCategory::OTHER), "AR-01", 0);
    std::swap(shop.kit->SubKits[0], shop.kit->SubKits[1]);
    shop.prices.UseStoredPrices(shop.kit);
    for (const bool isAnswered : {false, true}) {
        if (!isAnswered) shop.Fail("/api/patchprices", 500);
        shop.prices.RetrieveMissingPrices([&] { ++shop.endings; });
        shop.Run(1);
        EXPECT_TRUE(shop.prices.SavePricesInfoInSavedata());
        EXPECT_EQ(shop.prices.HasServiceAnswered(), isAnswered);
        EXPECT_EQ(std::tuple(shop.shirt.Price, shop.patch.price, changed.price),
                  std::tuple(11.f, 1.f, isAnswered ? 4.5f : 0.f));
    }
    EXPECT_EQ(shop.endings, 2);
}

TEST(ClubShopPrices, WhatIsHiddenKeepsItsPrice) {
    Shop shop;
    UniformAreaSaveData& hidden = AddPatch(shop.shirt, Enums::PatchTypeEnum::logo, "PT-TR-M", 4);
    hidden.areaType = AreaType::FreeAreaLab;
    shop.prices.UseStoredPrices(shop.kit);
    shop.kit->SetFreeCustomizationLabEnabled(true);
    shop.prices.UseStoredPrices(shop.kit);
    EXPECT_EQ(hidden.patchProcessingData->price, 4);
}

TEST(ClubShopPrices, ALateAnswerLeavesTheNextKitAlone) {
    Shop shop;
    shop.prices.RetrieveAndUpdateKitPrices(shop.kit);
    shop.prices.UseStoredPrices(shop.kit);
    shop.Run(1);
    EXPECT_TRUE(shop.prices.SavePricesInfoInSavedata());
    EXPECT_EQ(std::pair(shop.shirt.Price, shop.patch.price), std::pair(11.f, 1.f));
}

TEST(OnlineShop, TellsWhyItRefusesAKit) {
    Shop shop;
    std::optional<std::string> refusal;
    const auto publish = [&] {
        const auto payload = KitToPublishKitPayload(*shop.kit, "77", {"", [](const auto&) { return 0; }});
        shop.prices.Start(OnlineShop::PublishKitToClubShop(payload, [&](const auto& answer) { refusal = answer; }));
        shop.Run(1);
    };
    publish();
    EXPECT_EQ(refusal, "SKU AR-01\nprice too low");
    shop.Fail("/api/default", 200, "<html>");
    publish();
    EXPECT_EQ(refusal, TextOf("SERVER_ANSWER_UNREADABLE"));
}

TEST(OnlineShop, MakesOnlyAKnownClubVisible) {
    Shop shop;
    for (const auto& [club, expected] : {std::pair{"77", true}, {"5", false}, {"", false}}) {
        std::optional<bool> isDone;
        shop.prices.Start(OnlineShop::SetClubVisibility(club, true, [&](bool answer) { isDone = answer; }));
        shop.Run(1);
        EXPECT_EQ(isDone, expected) << club;
    }
}

TEST(OnlineShop, DeletesEachProductByOneSegmentOfItsAddress) {
    Shop shop;
    shop.Fail("/api/default", 200, R"({"items":[{"id":1,"sku":"../A 1"},{"id":2,"sku":""}]})");
    shop.prices.Start(OnlineShop::DeleteAllOnlineProductsInClub(77, "/default/rest/default/V1/products/"));
    shop.Run(1);
    EXPECT_EQ(shop.http.Requests().back().method, "DELETE");
    EXPECT_EQ(shop.http.Requests().back().address, "http://demo/api/default/rest/1001/V1/products/%2E%2E%2FA%201");
}

}  // namespace services_test
}  // namespace ostrel
