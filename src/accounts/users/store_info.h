#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/records/record.h"

// What the account service tells about shops and the people who order for them.
namespace ostrel {

struct StoreInfo {
    std::string shop;  // its id
    std::optional<std::string> pricelist;
    std::optional<std::string> type;  // "direct" or "indirect"
    bool lab_ostrel = false;          // club shop through the laboratory
    bool lab_ostrel_supply = false;   // supply through the laboratory
    bool can_publish = false;
    std::optional<std::string> address_name;
    std::optional<std::string> street;
    std::string postcode, city, region_id;
    std::string url;
    std::string currency;
    std::string country;
    std::optional<std::string> telephone;
    std::string region_area;
    bool main_shop = false;               // of several entries with one id, this one counts
    bool qvd_extra_area_enabled = false;  // free customisation
    bool patch_codes_supply = false;      // may edit personalisation codes in the supply hub
    bool patch_codes_cso = false;         // … in the club-shop hub
    bool bp_on_supply = false;            // may choose the recipient of supplies
    bool sap_enabled = false;
    std::string business_partner_id;

    JSON_FIELDS(shop, pricelist, type, lab_ostrel, lab_ostrel_supply, can_publish, address_name, street, postcode, city,
                region_id, url, currency, country, telephone, region_area, main_shop, qvd_extra_area_enabled,
                patch_codes_supply, patch_codes_cso, bp_on_supply, sap_enabled, business_partner_id)
};

struct StoreListResponse {
    std::vector<StoreInfo> storeInfos;
    JSON_FIELDS(storeInfos)
};

struct StoreRecipientInfo {
    std::string business_partner_id;
    std::string company_name;
    JSON_FIELDS(business_partner_id, company_name)
    bool operator==(const StoreRecipientInfo&) const = default;
};

struct StoreRecipientsListResponse {
    std::vector<StoreRecipientInfo> StoreRecipients;
    JSON_FIELDS(StoreRecipients)
};

inline constexpr const char* kAdminRoleName = "supervisorpro";

struct InfoRoleData {
    std::string role_name, shop_name, firstname, lastname, email, business_partner_id;
    JSON_FIELDS(role_name, shop_name, firstname, lastname, email, business_partner_id)
};

}  // namespace ostrel
