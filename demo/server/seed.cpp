#include "demo/server/seed.h"

#include "engine/core/text/text.h"

namespace ostrel::server {

namespace {

template <class Record>
struct ListOf {
    std::vector<Record> list;
    JSON_FIELDS(list)
};

template <class Record>
std::vector<Record> Read(const char* text) {
    std::string error;
    auto read = engine::json::Read<ListOf<Record>>(text, &error);
    if (!read) throw std::logic_error("seed: " + error);
    return std::move(read->list);
}

}  // namespace

const std::vector<Account>& SeedAccounts() {
    static const auto accounts = Read<Account>(R"({"list":[
{"user":"anna.shop","password":"demo","role_name":"shop","shop_name":"1001","firstname":"Anna","lastname":"Rossi","email":"anna.rossi@example.org","business_partner_id":"BP1"},
{"user":"liam.shop","password":"demo","role_name":"shop","shop_name":"1002","firstname":"Liam","lastname":"Brown","email":"liam.brown@example.org","business_partner_id":"BP2"},
{"user":"aldo.agent","password":"demo","role_name":"agent","shop_name":"AG01","shops":["1001","1002"],"firstname":"Aldo","lastname":"Greco","email":"aldo.greco@example.org"},
{"user":"lara.lab","password":"demo","role_name":"ostrel_lab","shop_name":"LAB","firstname":"Lara","lastname":"Conti","email":"lara.conti@example.org"},
{"user":"carl.sales","password":"demo","role_name":"sales","shop_name":"SALES","firstname":"Carl","lastname":"Neri","email":"carl.neri@example.org"},
{"user":"cora.custom","password":"demo","role_name":"custom","shop_name":"CUSTOM","firstname":"Cora","lastname":"Villa","email":"cora.villa@example.org"},
{"user":"ada.admin","password":"demo","role_name":"supervisorpro","shop_name":"ADMIN","firstname":"Ada","lastname":"Moro","email":"ada.moro@example.org"},
{"user":"nora.none","password":"demo","role_name":"unknown","firstname":"Nora","lastname":"Sala","email":"nora.sala@example.org"},
{"user":"rita.refused","password":"demo","refused":true}
]})");
    return accounts;
}

const std::vector<Shop>& SeedShops() {
    static const auto shops = Read<Shop>(R"({"list":[
{"shop":"1001","pricelist":"IT_RETAIL","type":"direct","lab_ostrel":true,"lab_ostrel_supply":true,"can_publish":true,"address_name":"Demo Sport Parma","street":"Via Roma 1","postcode":"43121","city":"Parma","region_id":"1","url":"http://127.0.0.1:8080/shop/1001","currency":"EUR","country":"IT","telephone":"+39 0521 000000","region_area":"Emilia-Romagna","main_shop":true,"qvd_extra_area_enabled":true,"patch_codes_supply":true,"patch_codes_cso":true,"bp_on_supply":true,"sap_enabled":true,"business_partner_id":"BP1"},
{"shop":"1002","pricelist":"GB_RETAIL","type":"indirect","lab_ostrel":false,"lab_ostrel_supply":true,"can_publish":true,"address_name":"Demo Teamwear Leeds","street":"1 Park Row","postcode":"LS1 5HN","city":"Leeds","region_id":"2","url":"http://127.0.0.1:8080/shop/1002","currency":"GBP","country":"GB","telephone":"+44 113 000000","region_area":"Yorkshire","main_shop":true,"qvd_extra_area_enabled":false,"patch_codes_supply":false,"patch_codes_cso":false,"bp_on_supply":false,"sap_enabled":false,"business_partner_id":"BP2"}
]})");
    return shops;
}

std::vector<Recipient> SeedRecipients(std::string_view shop) {
    if (shop == "1001") return {{"BP1", "Demo Sport Parma srl"}, {"BP11", "AC Lupi"}, {"BP12", "Aurora ASD"}};
    if (shop == "1002") return {{"BP2", "Demo Teamwear Leeds Ltd"}};
    return {};
}

std::string WithAddress(std::string_view text, const std::string& address) {
    return engine::Replace(text, addressInSeeds, address);
}

}  // namespace ostrel::server
