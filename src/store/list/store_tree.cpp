#include "store/list/store_tree.h"

#include <algorithm>

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "foundation/configuration/app_config.h"
#include "foundation/configuration/shipped_table.h"

namespace ostrel::OstrelStoreListUtilities {
namespace {

template <class Area>
Area& FindOrAppend(std::vector<Area>& areas, std::string Area::* name, const std::string& wanted) {
    if (const auto found = std::ranges::find(areas, wanted, name); found != areas.end()) return *found;
    areas.emplace_back().*name = wanted;
    return areas.back();
}

// A published tree may name an area twice: both count.
template <class Area, class Below>
std::vector<Below> AllBelow(const std::vector<Area>& areas, std::string Area::* name, const std::string& wanted,
                            std::vector<Below> Area::* below) {
    std::vector<Below> all;
    for (const Area& area : areas)
        if (area.*name == wanted) all.insert(all.end(), (area.*below).begin(), (area.*below).end());
    return all;
}

std::vector<Country> CountriesIn(const AreaList& tree, const std::string& continent) {
    return AllBelow(tree._Continents, &Continent::_ContinentName, continent, &Continent::_Countries);
}

std::vector<Region> RegionsIn(const AreaList& tree, const std::string& continent, const std::string& country) {
    return AllBelow(CountriesIn(tree, continent), &Country::_CountryName, country, &Country::_Regions);
}

Shop ToShop(const StoreInfo& store) {
    return {.ShopName = store.address_name.value_or(""),
            .ShopAddress = engine::Join({store.street.value_or(""), store.city, store.postcode}, ", "),
            .ShopURL = store.url,
            .ShopPhoneNumber = store.telephone.value_or(""),
            .ShopID = store.shop,
            .ShopRegionArea = store.region_area,
            .MainShop = store.main_shop};
}

std::string InFilesFolder(const std::string& name) {
    return engine::JoinPath(engine::Application::Current().FilesFolder(), name);
}

}  // namespace

const StoreListRules& StoreListRules::Shipped() {
    static const StoreListRules rules = ReadShippedTable<StoreListRules>("StoreList.json");
    return rules;
}

const std::string* StoreListRules::ContinentOf(const std::string& country) const {
    const std::string* key = nullptr;
    for (const ContinentCountries& continent : continents)
        if (std::ranges::count(continent.countries, country) > 0) key = &continent.key;
    return key;
}

AreaList GenerateStoreList(const StoreListResponse& stores, const StoreListRules& rules) {
    AreaList tree;
    std::string fullLog = "FULL LOG: \n";
    const auto leaveOut = [&](const std::string& line) {
        engine::Log(line);
        fullLog += line + "\n";
    };
    for (const StoreInfo& store : stores.storeInfos) {
        const std::string region = engine::Trim(store.region_area);
        // A country's code is also the key of its name, and "NO" is the text of a button.
        const std::string country = store.country == "NO" ? "NO_COUNTRY" : store.country;
        const std::string* continent = rules.ContinentOf(country);
        if (rules.dropSpecifiedStoreNames && std::ranges::count(rules.storeNamesToDrop, store.shop) > 0) {
            engine::Log("<color=orange> Drop Store: " + store.shop + " </color>");
            fullLog += "Store " + store.shop + " dropped \n";
        } else if (rules.dropInvalidRegionAreaStores && (region.empty() || region == "-")) {
            leaveOut("<color=orange> Store " + store.shop + " Store Region is: \"" + region + "\" - DROP </color>");
        } else if (!continent) {
            leaveOut("Country: " + country + " not found in any continent");
        } else {
            auto& countries = FindOrAppend(tree._Continents, &Continent::_ContinentName, *continent)._Countries;
            auto& regions = FindOrAppend(countries, &Country::_CountryName, country)._Regions;
            FindOrAppend(regions, &Region::_Region, engine::ToUpper(store.region_area)).Shop.push_back(ToShop(store));
        }
    }
    engine::Log("<color=green> Store List Generated </color>");
    engine::Log(fullLog);
    return tree;
}

void GetAndCreateStoreList(const HostApi& host, std::string username, std::string password,
                           std::function<void(const std::string& path)> done) {
    OstrelUserManager& accounts = *OstrelUserManager::Self();
    accounts.OverrideHostAPIEndpoint(host.endpoint, host.loginPath, host.storePath);
    accounts.LoginAndGetStoreList(std::move(username), std::move(password), [done](const StoreListResponse* stores) {
        if (!stores) return done({});
        const std::string path = InFilesFolder("OstrelStoreList.json");
        const AreaList tree = GenerateStoreList(*stores, StoreListRules::Shipped());
        const auto written = engine::WriteFileAtomically(path, engine::json::Write(tree));
        if (!written) engine::LogError(written.message);
        done(written ? path : std::string());
    });
}

std::optional<AreaList> LoadLocallySavedStoreList() {
    engine::Log("<color=orange> Load local OstrelStoreList </color>");
    const std::string text = engine::ReadFileOrEmpty(InFilesFolder(AppConfig::Self().storelistFilename));
    return text.empty() ? std::nullopt : engine::json::Read<AreaList>(text);
}

std::vector<std::string> CountriesOf(const AreaList& tree, const std::string& continent) {
    std::vector<std::string> names;
    for (const Country& country : CountriesIn(tree, continent)) names.push_back(country._CountryName);
    return names;
}

std::vector<std::string> RegionsOf(const AreaList& tree, const std::string& continent, const std::string& country) {
    std::vector<std::string> names;
    for (const Region& region : RegionsIn(tree, continent, country)) names.push_back(region._Region);
    return names;
}

std::vector<Shop> ShopsOf(const AreaList& tree, const std::string& continent, const std::string& country,
                          const std::string& region) {
    return AllBelow(RegionsIn(tree, continent, country), &Region::_Region, region, &Region::Shop);
}

std::string WebAddressOf(const Shop& shop) {
    static const engine::Pattern web(R"((?i)^https?://[^\s/]\S*\z)");
    // A colon before the path is a scheme's, unless a port follows it.
    static const engine::Pattern bare(R"(^[\w-]+(\.[\w-]+)+(:\d+)?([/?#]\S*)?\z)");
    const std::string address = engine::Trim(shop.ShopURL);
    if (web.Matches(address)) return address;
    return bare.Matches(address) ? "https://" + address : std::string();
}

}  // namespace ostrel::OstrelStoreListUtilities
