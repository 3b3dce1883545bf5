#pragma once
#include <string>
#include <vector>

#include "engine/core/records/record.h"

namespace ostrel {

struct ClubBrochureInfo {
    std::string id;  // of the kit
    int status = 0;  // 1: published
    JSON_FIELDS(id, status)
};

// A club registered with the online shop, as the service describes it: numbers and flags are texts.
struct InfoClubZaruvev {
    std::string club_id;
    std::string club_logo;
    std::string team_name;
    std::string club_name;
    std::string shop_name;
    std::string team_url;
    std::string test_customer_email;
    std::string is_visible;
    std::string is_approved;
    std::string country;
    std::string is_indiretto;
    std::string lab_ostrel;
    std::string status;
    std::string num_tesserati;
    std::string pending_catalog;
    std::string created_at;
    std::vector<ClubBrochureInfo> brochure;
    int empty_catalog = 0;

    JSON_FIELDS(club_id, club_logo, team_name, club_name, shop_name, team_url, test_customer_email, is_visible,
                is_approved, country, is_indiretto, lab_ostrel, status, num_tesserati, pending_catalog, created_at,
                brochure, empty_catalog)
};

struct RegisteredClubsResponse {
    std::vector<InfoClubZaruvev> clubs;
    JSON_FIELDS(clubs)
};

}  // namespace ostrel
