#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/records/record.h"

// What the online shop is asked, and answers, about the prices at which a club should sell a kit.
namespace ostrel {

class SavedataKit;

struct SuggestedPriceKitData {
    std::string id_kit;  // of a subkit that is sold as a whole
    int qty = 0;
    JSON_FIELDS(id_kit, qty)
};
struct SuggestedPriceRequestPatch {
    std::string sku;
    bool optional = false;
    JSON_FIELDS(sku, optional)
};
struct SuggestedPriceRequestProduct {
    std::string id_product, category, product;
    std::vector<SuggestedPriceKitData> kit_data;
    std::vector<SuggestedPriceRequestPatch> patches;
    JSON_FIELDS(id_product, category, product, kit_data, patches)
};
struct SuggestedPriceRequestPayload {
    std::string club_id;
    std::vector<SuggestedPriceRequestProduct> data;
    JSON_FIELDS(club_id, data)
};
struct SuggestedPricesRequestBody {
    std::vector<SuggestedPriceRequestPayload> payload;  // always one
    JSON_FIELDS(payload)
};

SuggestedPricesRequestBody MakeSuggestedPricesRequest(const std::string& clubID, const SavedataKit& kit);

struct SuggestedPriceResponseData {
    std::string id_product, id_kit;  // one of the two
    std::string category;
    float original_price = 0, suggested_price = 0, minimum_price = 0;
    int is_editable = 0;
    float original_price_jr = 0, suggested_price_jr = 0, minimum_price_jr = 0;

    bool HasJuniorPrices() const { return original_price_jr > 0 && suggested_price_jr > 0 && minimum_price_jr > 0; }
    JSON_FIELDS(id_product, id_kit, category, original_price, suggested_price, minimum_price, is_editable,
                original_price_jr, suggested_price_jr, minimum_price_jr)
};
struct SuggestedPriceResponse {
    std::string status, message;
    std::vector<std::string> error_data;
    std::vector<SuggestedPriceResponseData> data;
    JSON_FIELDS(status, message, error_data, data)
};

// An answer by ID. Of two entries for one ID the first counts.
class SuggestedPricesDict {
public:
    SuggestedPricesDict() = default;
    explicit SuggestedPricesDict(const SuggestedPriceResponse& response);

    const SuggestedPriceResponseData* GetProductData(const std::string& productID) const;
    const SuggestedPriceResponseData* GetKitBundleData(const std::string& subkitID) const;
    int Count() const { return static_cast<int>(m_products.size()); }

private:
    std::map<std::string, SuggestedPriceResponseData> m_products, m_bundles;
};

}  // namespace ostrel
