#include <gmock/gmock.h>

#include "accounts/users/test_accounts.h"
#include "engine/core/text/culture.h"
#include "prices/price_manager.h"
#include "prices/price_texts.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {
namespace {

using Enums::Currency;
using testing::ElementsAre;
using Outcome = PriceManager::Outcome;
using SKUs = PriceManager::SKUs;

TEST(PriceTexts, HaveTwoDecimalsAndTheMarkOfTheirCurrency) {
    struct Case {
        float price;
        Currency currency;
        const char* text;
    };
    for (const Case& c : {Case{12.5f, Currency::EUR, "12.50 €"}, Case{1234.5f, Currency::GBP, "1234.50 £"},
                          Case{0, Currency::USD, "$ --.--"}, Case{3, Currency::AUD, "au$ 3.00"},
                          Case{3, Currency::CHF, "3.00 Fr."}, Case{3, Currency::UNKNOWN, "3.00 ??"}}) {
        EXPECT_EQ(FormatPrice(c.price, c.currency), c.text);
        EXPECT_EQ(ParsePriceString(c.text, engine::MemberName(c.currency)), c.price) << c.text;
    }
    EXPECT_EQ(ParsePriceString("0.125 €", "EUR"), 0.12f) << "a half goes to the even neighbour";
    EXPECT_EQ(ParsePriceString("12.50 €", "eur"), 0);
}

TEST(PriceTexts, NoCurrencyLacksItsMark) {
    std::set<std::string> texts;
    for (const Currency currency : engine::AllMembers<Currency>()) {
        const std::string text = FormatPrice(1, currency);
        EXPECT_NE(text, "1.00") << engine::MemberName(currency) << " is missing in kMarks";
        EXPECT_TRUE(texts.insert(text).second) << "Two currencies have one number, or one mark: " << text;
    }
}

TEST(PriceRequests, NameEachProductOnceInFullBatches) {
    const SKUs skus{"1", "2", "1", "3", "4"};
    EXPECT_THAT(SplitIntoPriceBatches(skus, 3), ElementsAre(SKUs{"1", "2", "3"}, SKUs{"4"}));
    EXPECT_EQ(SplitIntoPriceBatches(skus, 4).size(), 1u);
    EXPECT_EQ(SplitIntoPriceBatches(skus, 0).size(), 4u);
    EXPECT_THAT(ProductPriceQuery({"A&b=1"}), testing::EndsWith("%5B0%5D%5Bvalue%5D%3DA%2526b%3D1"));
}

TEST(PriceRequests, PatchesComeAsAListInAList) {
    EXPECT_EQ(ReadPatchPrices(R"([[{"basic_sku":"P","price":"2.5"}]])").value().items.at(0).price, "2.5");
    EXPECT_FALSE(ReadPatchPrices(R"([{"basic_sku":"P","price":"2.5"}])"));
    EXPECT_FALSE(ReadPatchPrices(""));
}

struct Prices : testing::Test, AccountsWorld {
    PriceManager& prices = *scene.AddChild("Prices")->Add<PriceManager>();
    int replies = 0;
    std::vector<Outcome> ended;
    PriceManager::Ended note = [this](Outcome outcome) { ended.push_back(outcome); };

    Prices() {
        configuration.PRODUCT_PRICE_SERVICE_PATH_ABS_REL = "/default/rest/all/V1/products";
        configuration.PATCH_PRICE_SERVICE_PATH = "/patchprices";
        configuration.MAX_PRODUCTS_SKU_IN_PRICE_REQUEST = 2;
        accounts->SetAPIConfig(configuration);
        SignIn("anna.shop");
        Connection::Self().SetNetworkMode(Enums::NetworkModeEnum::ONLINE);
    }
    void Ask(const SKUs& skus) {
        prices.PopulateProductPrices(skus, [this] { ++replies; }, note);
        Pass(1);
    }
};

TEST_F(Prices, ComeInTheShopsListAndCurrency) {
    Ask({"AR-01", "BR-01", "ZA-03"});
    prices.Start(prices.RetrievePatchesPriceRequest({}, note));
    Pass(1);
    EXPECT_EQ(replies, 2);
    EXPECT_THAT(ended, ElementsAre(Outcome::AllAnswered, Outcome::AllAnswered));
    EXPECT_EQ(prices.GetPriceString(prices.GetProductPrice("AR-01")), "24.90 €");
    engine::Culture::Use("it");
    EXPECT_EQ(prices.GetPriceString(24.9f), "24,90 €");
    EXPECT_EQ(prices.GetPriceString(24.9f, "EUR"), "24.90 €") << "is sent";
    engine::Culture::Use("en");
    EXPECT_FALSE(prices.ProductPriceDictContainsKey("ZA-03"));
    EXPECT_EQ(prices.GetPatchPrice("PT-HD"), 7);
}

TEST_F(Prices, TheCallerHearsOnceHowAllRequestsEnded) {
    Fail("/api/default", 500);
    Ask({"AR-01", "BR-01", "CO-01"});
    EXPECT_EQ(replies, 1);
    Ask({});
    http.SetOnline(false);
    Ask({"AR-01"});
    EXPECT_THAT(ended, ElementsAre(Outcome::SomeFailed, Outcome::NoneSent, Outcome::NoneSent));
}

TEST_F(Prices, EndWithTheSessionEvenWhenTheyComeLate) {
    Ask({"AR-01"});
    http.SetDelay([](const engine::HttpRequest& request) { return request.address.ends_with("BR-01") ? 60 : 1; });
    Ask({"BR-01"});
    accounts->Logout();
    SignIn("anna.shop");
    Pass(2);
    EXPECT_EQ(prices.GetProductPricesDictLength(), 0);
    EXPECT_THAT(ended, ElementsAre(Outcome::AllAnswered, Outcome::SomeFailed));
}

TEST_F(Prices, AShopStampsItsCurrencyAndOthersReadIt) {
    SavedataKit kit;
    kit.CSCurrency = "GBP";
    prices.SetCurrentCurrency(&kit);
    EXPECT_EQ(kit.CSCurrency, "EUR");
    accounts->GetCurrentUserData()->CurrencyString = "JPY";  // of a later program
    prices.SetCurrentCurrency(&kit);
    EXPECT_EQ(kit.CSCurrency, "JPY");
    accounts->Logout();
    prices.StampCurrency(kit);
    EXPECT_EQ(kit.CSCurrency, "JPY") << "no currency replaces none";
    kit.CSCurrency.clear();
    for (const char* stamp : {"NONE", "UNKNOWN"}) {
        prices.SetCurrentCurrency(&kit);
        EXPECT_EQ(kit.CSCurrency, stamp);
    }
    kit.CSCurrency = "JPY";
    prices.SetCurrentCurrency(&kit);
    EXPECT_EQ(kit.CSCurrency, "JPY");
    EXPECT_EQ(prices.GetPriceString(3), "3.00 ??");
}

TEST_F(Prices, PatchesOfAKitBringTheirOwn) {
    SavedataKit kit;
    for (const float price : {10.0f, 20.0f}) {
        const auto uniform = kit.defaultSubkit->uniforms.emplace_back(std::make_shared<SavedataUniform>());
        uniform->areas = {std::make_shared<UniformAreaSaveData>(), std::make_shared<UniformAreaSaveData>()};
        uniform->areas[0]->patchProcessingData->SKU = "PT-TR";
        uniform->areas[0]->patchProcessingData->price = price;
        uniform->areas[1]->patchProcessingData->SKU = "PT-HD";
    }
    prices.PopulatePatchPriceDictionaryFromSavedata(kit);
    EXPECT_EQ(prices.GetPatchPrice("PT-TR"), 10) << "the first that it names";
    EXPECT_EQ(prices.GetPatchPricesDictLength(), 2);
    EXPECT_THAT(PriceManager::GetPatchesWithoutPriceFromSavedata(kit, true), ElementsAre("PT-HD"));
    EXPECT_THAT(PriceManager::GetPatchesWithoutPriceFromSavedata(kit, false), ElementsAre("PT-HD", "PT-HD"));
}

}  // namespace
}  // namespace ostrel
