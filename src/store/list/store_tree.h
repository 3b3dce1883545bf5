#pragma once
#include <functional>
#include <optional>

#include "accounts/users/store_info.h"
#include "startup/content/store_list.h"

// Making, finding and searching the tree of shops.
namespace ostrel::OstrelStoreListUtilities {

// data/tables/StoreList.json
struct StoreListRules {
    struct ContinentCountries {
        std::string key;
        std::vector<std::string> countries;
        JSON_FIELDS(key, countries)
    };
    bool dropSpecifiedStoreNames = true;
    std::vector<std::string> storeNamesToDrop;  // IDs
    bool dropInvalidRegionAreaStores = true;
    std::vector<ContinentCountries> continents;
    JSON_FIELDS(dropSpecifiedStoreNames, storeNamesToDrop, dropInvalidRegionAreaStores, continents)

    static const StoreListRules& Shipped();
    const std::string* ContinentOf(const std::string& country) const;  // the last one that lists it
};

// Everything stands in the order of its first shop. The log says which shops were left out.
AreaList GenerateStoreList(const StoreListResponse& stores, const StoreListRules& rules);

struct HostApi {
    std::string endpoint, loginPath, storePath;
};
// Signs in, and writes the tree of the host's shops. Answers with the file, or with nothing.
void GetAndCreateStoreList(const HostApi& host, std::string username, std::string password,
                           std::function<void(const std::string& path)> done);

std::optional<AreaList> LoadLocallySavedStoreList();  // the last one that was downloaded

std::vector<std::string> CountriesOf(const AreaList& tree, const std::string& continent);
std::vector<std::string> RegionsOf(const AreaList& tree, const std::string& continent, const std::string& country);
std::vector<Shop> ShopsOf(const AreaList& tree, const std::string& continent, const std::string& country,
                          const std::string& region);

// What may be handed to the browser: http and https. Empty for anything else.
std::string WebAddressOf(const Shop& shop);

}  // namespace ostrel::OstrelStoreListUtilities
