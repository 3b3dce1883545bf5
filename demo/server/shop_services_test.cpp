// Prices, personalisation codes and publication.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "demo/server/test_client.h"

namespace ostrel::server {
namespace {

using testing::HasSubstr;
using testing::Not;

TEST(Prices, AnswersForTheProductsOfAQueryThatUsesAnIndexThreeTimes) {
    BackEnd backEnd({});
    TestClient anna{backEnd};
    anna.SignIn("anna.shop");
    const std::string body =
        anna.Get(
                "/api/default/rest/default/V1/products?searchCriteria%5Bfilter_groups%5D%5B0%5D%5Bfilters%5D%5B0%5D%5B"
                "field%5D%3Dbasicproduct%26searchCriteria%5Bfilter_groups%5D%5B0%5D%5Bfilters%5D%5B0%5D%5Bvalue%5D%3D1"
                "%26a%5B0%5D%5Bfield%5D%3Dsku%26a%5B0%5D%5Bcondition_type%5D%3Deq%26a%5B0%5D%5Bvalue%5D%3DAR-01"
                "%26a%5B1%5D%5Bfield%5D%3Dsku%26a%5B1%5D%5Bvalue%5D%3DZA-03"
                "%26a%5B2%5D%5Bfield%5D%3Dsku%26a%5B2%5D%5Bvalue%5D%3DXX-01"
                "%26a%5B3%5D%5Bfield%5D%3Dsku%26a%5B3%5D%5Bvalue%5D%3DBR-09")
            .body;
    EXPECT_THAT(body, HasSubstr(R"("sku":"AR-01")"));
    EXPECT_THAT(body, HasSubstr(R"([{"attribute_code":"common_price_it_retail","value":"24.90"})"));
    EXPECT_THAT(body, HasSubstr(R"("sku":"BR-09")"));
    EXPECT_THAT(body, HasSubstr(R"("total_count":2})"));
    EXPECT_THAT(anna.Get("/api/patchprices").body,
                testing::StartsWith(R"([[{"id":"1","basic_sku":"PT-TR-S","price":"3.50"},)"));
}

TEST(Prices, SuggestsAPriceForEachProductAndEachKit) {
    BackEnd backEnd({});
    TestClient user{backEnd};
    constexpr auto request =
        R"({"payload":[{"club_id":"77","data":[)"
        R"({"id_product":"U1","category":"KIT-TOP-UP","product":"AR-01","kit_data":[{"id_kit":"K1","qty":2}],)"
        R"("patches":[{"sku":"PT-TR-S","optional":false},{"sku":"PT-NUM","optional":true}]},)"
        R"({"id_product":"U2","category":"OTHER","product":"BR-01","kit_data":[{"id_kit":"K1","qty":1}],"patches":[]}]}]})";
    user.SignIn("anna.shop");
    const std::string euros = user.Post("/api/discounted", request).body;
    EXPECT_THAT(euros, testing::StartsWith(R"([{"status":"success",)"));
    EXPECT_THAT(euros, HasSubstr(R"({"id_product":"U1","id_kit":"","category":"KIT-TOP-UP","original_price":28.4,)"
                                 R"("suggested_price":25.56,"minimum_price":19.88,"is_editable":1,)"
                                 R"("original_price_jr":24.14,"suggested_price_jr":21.73,"minimum_price_jr":16.9})"));
    EXPECT_THAT(euros, HasSubstr(R"({"id_product":"","id_kit":"K1","category":"KIT","original_price":71.7,)"));
    user.SignIn("liam.shop");
    EXPECT_THAT(user.Post("/api/discounted", request).body,
                HasSubstr(R"("U2","id_kit":"","category":"OTHER","original_price":12.9)"));
}

TEST(Codes, BooksACodeForOneKit) {
    BackEnd backEnd({});
    TestClient lara{backEnd};
    lara.SignIn("lara.lab");
    const auto validate = [&](const std::string& code, const std::string& kit) {
        return lara
            .Post("/api/codes/validate", "{\"Codes\":[{\"Code\":\"" + code + "\",\"Sku\":\"PT-TR-S\"," +
                                             "\"BrochureCode\":\"" + kit + "\",\"TeamId\":\"T\"}]}")
            .body;
    };
    constexpr auto listed = R"({"Filter":"lg-1003"})";
    EXPECT_EQ(lara.Post("/api/codes/list", listed).body, R"({"Codes":[{"Code":"LG-1003","Booked":false}]})");
    EXPECT_THAT(validate("LG-1003", "CL1"), HasSubstr(R"("Success":true,"Warnings":[],)"));
    EXPECT_THAT(validate("LG-1003", "CL1"), HasSubstr(R"("Success":true)"));
    EXPECT_THAT(
        validate("LG-1003", "CL2"),
        HasSubstr(
            R"("Success":false,"Warnings":[{"Code":"already_booked","Logos":[]}],"Booking":{"HashVec":"","BrochureCode":"CL1")"));
    EXPECT_EQ(lara.Post("/api/codes/list", listed).body, R"({"Codes":[{"Code":"LG-1003","Booked":true}]})");
    EXPECT_EQ(lara.Post("/api/codes/list", R"({"Filter":"?"})").body, R"({"Codes":[]})");

    const std::pair<const char*, const char*> byName[] = {
        {"PT-TR-S", R"("Success":true,"Warnings":[{"Code":"generic_code")"},
        {"PT-NUM", R"("Success":true,"Warnings":[{"Code":"generic_code_sku_mismatch")"},
        {"USED1", R"("Warnings":[{"Code":"already_used","Logos":[{"Code":"45")"},
        {"SKU1", R"("Code":"sku_mismatch")"},
        {"SKUL1", R"("Code":"sku_mismatch_logo_patch")"},
        {"LATER", R"("Success":true,"Warnings":[{"Code":"not_available_yet")"},
    };
    for (const auto& [code, expected] : byName) EXPECT_THAT(validate(code, "CL1"), HasSubstr(expected)) << code;
}

TEST(Clubs, SellOnlyWhatIsStoredAndPriced) {
    BackEnd backEnd({});
    TestClient anna{backEnd};
    anna.SignIn("anna.shop");
    const auto upload = [&](const std::string& id, const std::string& parent) {
        const std::string body = "{\"BearerToken\":\"" + anna.token + "\",\"FileInfo\":{\"SaveID\":\"" + id +
                                 "\",\"ShopID\":\"1001\",\"SaveType\":2},\"Payload\":{\"ID\":\"" + id +
                                 "\",\"RevisionData\":{\"ParentID\":\"" + parent +
                                 "\"},\"RelatedFileInfos\":[{\"FileName\":\"a.png\"}]}}";
        const std::string reply = anna.Post("/sync/PutSave", body).body;
        const std::string token = reply.substr(reply.find("tx-"), 39);
        anna.Send("PUT", "/sync/PutImage/" + token + "/a.png", "picture");
        EXPECT_EQ(anna.Post("/sync/EndTransaction/" + token, "{}").status, 200);
    };
    const auto publish = [&](const std::string& kit, const std::string& club, const std::string& price,
                             const std::string& picture, const std::string& parent = "") {
        return anna
            .Post("/api/default/rest/1001/V1/kit/publish",
                  "{\"payload\":[{\"brochure_id\":\"" + kit + "\",\"club_id\":\"" + club + "\",\"parent_id\":\"" +
                      parent +
                      "\",\"data\":[{\"category\":\"OTHER\",\"products\":[{\"sku\":\"AR-01\",\"price\":" + price +
                      ",\"images\":[{\"image\":\"http://127.0.0.1:8080/sync/LabFlowGetImage/" + picture + "\"}]}]}]}]}")
            .body;
    };
    EXPECT_THAT(publish("k1", "77", "25.5", "k1/a.png"), HasSubstr(R"("status":"error")"));
    upload("k1", "");
    EXPECT_THAT(publish("k1", "81", "25.5", "k1/a.png"), HasSubstr("Unknown club"));
    EXPECT_EQ(publish("k1", "77", "17.42", "k1/a.png"),
              R"([{"status":"error","message":"SKU AR-01\\nprice too low"}])");
    EXPECT_THAT(publish("k1", "77", "25.5", "k1/b.png"), HasSubstr("picture missing"));
    EXPECT_EQ(publish("k1", "77", "17.43", "k1/a.png"), R"([{"status":"success","message":""}])");
    EXPECT_THAT(anna.Get("/api/clubs").body, HasSubstr(R"("brochure":[{"id":"k1","status":1}])"));
    upload("r1", "k1");
    EXPECT_THAT(publish("r1", "77", "25.5", "r1/a.png", "k1"), HasSubstr("success"));
    EXPECT_THAT(anna.Get("/api/clubs").body, HasSubstr(R"("brochure":[{"id":"r1","status":1}])"));
    EXPECT_EQ(anna.Post("/api/default/rest/1002/V1/kit/publish", "{}").status, 403);

    constexpr auto inClub = "/api/default/rest/default/V1/products?f[0][field]=club_id&f[0][value]=77";
    EXPECT_THAT(anna.Get(inClub).body, HasSubstr(R"("sku":"AR-01")"));
    TestClient liam{backEnd};
    liam.SignIn("liam.shop");
    EXPECT_THAT(liam.Get(inClub).body, HasSubstr(R"("total_count":0)"));
    EXPECT_EQ(liam.Send("DELETE", "/api/default/rest/1001/V1/products/AR-01").status, 403);
    EXPECT_EQ(liam.Send("DELETE", "/api/default/rest/1002/V1/products/AR-01").status, 404);
    EXPECT_EQ(anna.Send("DELETE", "/api/default/rest/1001/V1/products/AR-01").status, 200);
    EXPECT_THAT(anna.Get(inClub).body, HasSubstr(R"("total_count":0)"));
}

}  // namespace
}  // namespace ostrel::server
