#include "demo/server/prices.h"

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel::server {

namespace {

struct Price {
    double euro = 0, pound = 0;
};

// What the product numbers of a family begin with, by garment.
constexpr struct {
    std::string_view families;
    Price price;
} garments[] = {
    {"AR DA FI HO NE OR RO SA UR XE", {24.90, 21.90}},
    {"BR EL GI PI TI VO", {14.90, 12.90}},
    {"CO IR QU", {7.90, 6.90}},
    {"LU ME WA YE", {39.90, 34.90}},
    {"ZA", {19.90, 16.90}},
};
constexpr double juniorShare = 0.85, minimumShare = 0.7;
constexpr std::string_view productWithoutPrice = "ZA-03";

constexpr struct {
    std::string_view sku;
    double price;  // 0: none
} patches[] = {{"PT-TR-S", 3.50},    {"PT-TR-M", 4.50},   {"PT-TR-L", 6.00},    {"PT-TR-LFU", 5.00},
               {"PT-HD", 7.00},      {"PT-SIL", 6.50},    {"PT-NAME", 2.50},    {"PT-NUM", 5.00},
               {"PT-INI", 2.00},     {"PT-SP1-20", 2.20}, {"PT-SP1-100", 1.40}, {"PT-SPM-20", 3.40},
               {"PT-SPM-100", 2.30}, {"PT-EM-S", 4.00},   {"PT-EM-M", 5.50},    {"PT-EM-L", 0},
               {"PT-EM-D", 6.00}};

std::optional<Price> PriceOfProduct(std::string_view sku) {
    const bool hasForm = sku.size() == 5 && sku[2] == '-' && std::isdigit(sku[3]) && std::isdigit(sku[4]);
    if (!hasForm || sku == productWithoutPrice) return std::nullopt;
    for (const auto& garment : garments)
        if (engine::Contains(garment.families, sku.substr(0, 2))) return garment.price;
    return std::nullopt;
}

double PriceOfPatch(std::string_view sku) {
    for (const auto& patch : patches)
        if (patch.sku == sku) return patch.price;
    return 0;
}

struct Attribute {
    std::string attribute_code, value;
    JSON_FIELDS(attribute_code, value)
};
struct ProductItem {
    int id = 0;
    std::string sku, name;
    int attribute_set_id = 4, price = 0, status = 1, visibility = 4;
    std::string type_id = "configurable", created_at, updated_at;
    std::vector<Attribute> custom_attributes;
    JSON_FIELDS(id, sku, name, attribute_set_id, price, status, visibility, type_id, created_at, updated_at,
                custom_attributes)
};
struct ProductsReply {
    std::vector<ProductItem> items;
    int total_count = 0;
    JSON_FIELDS(items, total_count)
};

struct PatchItem {
    std::string id, basic_sku, price;
    JSON_FIELDS(id, basic_sku, price)
};

struct AskedPatch {
    std::string sku;
    bool optional = false;
    JSON_FIELDS(sku, optional)
};
struct AskedKit {
    std::string id_kit;
    int qty = 0;
    JSON_FIELDS(id_kit, qty)
};
struct AskedProduct {
    std::string id_product, category, product;
    std::vector<AskedKit> kit_data;
    std::vector<AskedPatch> patches;
    JSON_FIELDS(id_product, category, product, kit_data, patches)
};
struct AskedClub {
    std::string club_id;
    std::vector<AskedProduct> data;
    JSON_FIELDS(club_id, data)
};
struct SuggestionRequest {
    std::vector<AskedClub> payload;
    JSON_FIELDS(payload)
};

struct Suggestion {
    std::string id_product, id_kit, category;
    double original_price = 0, suggested_price = 0, minimum_price = 0;
    int is_editable = 1;
    double original_price_jr = 0, suggested_price_jr = 0, minimum_price_jr = 0;
    JSON_FIELDS(id_product, id_kit, category, original_price, suggested_price, minimum_price, is_editable,
                original_price_jr, suggested_price_jr, minimum_price_jr)

    void SetPrice(double price) {
        const auto round = [](double value) { return engine::RoundHalfAway(value, 2); };
        const double junior = price * juniorShare;
        original_price = round(price);
        suggested_price = round(price * 0.9);
        minimum_price = Prices::MinimumOf(price, false);
        original_price_jr = round(junior);
        suggested_price_jr = round(junior * 0.9);
        minimum_price_jr = Prices::MinimumOf(price, true);
    }
};
struct SuggestionReply {
    std::string status = "success", message;
    std::vector<std::string> error_data;
    std::vector<Suggestion> data;
    JSON_FIELDS(status, message, error_data, data)
};

}  // namespace

bool Prices::IsPatch(std::string_view sku) {
    return std::any_of(std::begin(patches), std::end(patches), [sku](const auto& patch) { return patch.sku == sku; });
}

double Prices::PriceOf(std::string_view sku, bool inPounds) {
    const auto product = PriceOfProduct(sku);
    if (!product) return PriceOfPatch(sku);
    return inPounds ? product->pound : product->euro;
}

double Prices::MinimumOf(double price, bool isJunior) {
    return engine::RoundHalfAway((isJunior ? price * juniorShare : price) * minimumShare, 2);
}

void Prices::AddRoutes(Router& router) {
    router.On("GET", "api/default/rest/*/V1/products", [this](const Call& call) { return Products(call); });
    router.On("GET", "api/patchprices", [this](const Call& call) { return Patches(call); });
    router.On("POST", "api/discounted", [this](const Call& call) { return Suggested(call); });
}

// The query was escaped as one text, "&" and "=" included, and uses the same index for several filters: only the order
// tells which value belongs to which field.
HttpReply Prices::Products(const Call& call) const {
    const Caller caller = m_accounts.Identify(call);
    if (!caller) return Refused(401);
    std::vector<std::string> skus;
    std::string field;
    for (const std::string& parameter : engine::Split(PercentDecoded(call.query, true), "&")) {
        const size_t equals = parameter.find('=');
        if (equals == std::string::npos) continue;
        const std::string_view name = std::string_view(parameter).substr(0, equals);
        const std::string value = parameter.substr(equals + 1);
        if (name.ends_with("[field]")) field = value;
        if (!name.ends_with("[value]")) continue;
        if (field == "sku") skus.push_back(value);
        if (field == "club_id") std::ranges::copy(productsOfClub(caller, value), std::back_inserter(skus));
    }
    ProductsReply reply;
    for (const std::string& sku : skus) {
        const auto price = PriceOfProduct(sku);
        if (!price) continue;
        ProductItem item;
        item.id = static_cast<int>(reply.items.size()) + 1;
        item.sku = sku;
        item.custom_attributes = {{"common_price_it_retail", engine::ToFixed(price->euro, 2)},
                                  {"common_price_gb_retail", engine::ToFixed(price->pound, 2)}};
        reply.items.push_back(std::move(item));
    }
    reply.total_count = static_cast<int>(reply.items.size());
    return Json(engine::json::Write(reply));
}

HttpReply Prices::Patches(const Call& call) const {
    if (!m_accounts.Identify(call)) return Refused(401);
    std::string list;
    int id = 0;
    for (const auto& patch : patches) {
        ++id;
        if (patch.price <= 0) continue;
        const PatchItem item{engine::ToText(id), std::string(patch.sku), engine::ToFixed(patch.price, 2)};
        list += (list.empty() ? "" : ",") + engine::json::Write(item);
    }
    return Json("[[" + list + "]]");
}

HttpReply Prices::Suggested(const Call& call) const {
    const Caller caller = m_accounts.Identify(call);
    if (!caller) return Refused(401);
    const auto reply = Suggest(call.body, m_accounts.PaysInPounds(caller));
    return reply ? Json('[' + *reply + ']') : Refused(400);
}

std::optional<std::string> Prices::Suggest(std::string_view body, bool inPounds) {
    const auto request = engine::json::Read<SuggestionRequest>(body);
    if (!request || request->payload.empty()) return std::nullopt;
    SuggestionReply reply;
    std::vector<std::pair<std::string, double>> kits;  // in the order of their first product
    for (const AskedProduct& asked : request->payload[0].data) {
        const Price product = PriceOfProduct(asked.product).value_or(Price{});
        double price = inPounds ? product.pound : product.euro;
        for (const AskedPatch& patch : asked.patches)
            if (!patch.optional) price += PriceOfPatch(patch.sku);
        Suggestion& suggestion = reply.data.emplace_back();
        suggestion.id_product = asked.id_product;
        suggestion.category = asked.category;
        suggestion.SetPrice(price);
        for (const AskedKit& part : asked.kit_data) {
            auto kit =
                std::find_if(kits.begin(), kits.end(), [&](const auto& known) { return known.first == part.id_kit; });
            if (kit == kits.end()) kit = kits.insert(kits.end(), {part.id_kit, 0.0});
            kit->second += price * part.qty;
        }
    }
    for (const auto& [id, price] : kits) {
        Suggestion& suggestion = reply.data.emplace_back();
        suggestion.id_kit = id;
        suggestion.category = "KIT";
        suggestion.SetPrice(price);
    }
    return engine::json::Write(reply);
}

}  // namespace ostrel::server
