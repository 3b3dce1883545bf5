#pragma once
#include <string>
#include <vector>

#include "engine/core/records/record.h"

// The brand's shops, as the content server publishes them.
namespace ostrel::OstrelStoreListUtilities {

struct Shop {
    std::string ShopName;
    std::string ShopAddress;
    std::string ShopURL;
    std::string ShopPhoneNumber;
    std::string ShopID;
    std::string ShopRegionArea;
    bool MainShop = false;
    JSON_FIELDS(ShopName, ShopAddress, ShopURL, ShopPhoneNumber, ShopID, ShopRegionArea, MainShop)
};

struct Region {
    std::string _Region;
    std::vector<ostrel::OstrelStoreListUtilities::Shop> Shop;
    JSON_FIELDS(_Region, Shop)
};

struct Country {
    std::string _CountryName;
    std::vector<Region> _Regions;
    JSON_FIELDS(_CountryName, _Regions)
};

struct Continent {
    std::string _ContinentName;
    std::vector<Country> _Countries;
    JSON_FIELDS(_ContinentName, _Countries)
};

struct AreaList {
    std::vector<Continent> _Continents;
    JSON_FIELDS(_Continents)
};

}  // namespace ostrel::OstrelStoreListUtilities
