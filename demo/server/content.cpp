#include "demo/server/content.h"

#include <filesystem>

#include "demo/server/seed.h"
#include "engine/core/files/files.h"
#include "engine/core/records/json.h"

namespace ostrel::server {

namespace {

struct ListedShop {
    std::string ShopID;
    JSON_FIELDS(ShopID)
};
struct Region {
    std::vector<ListedShop> Shop;
    JSON_FIELDS(Shop)
};
struct Country {
    std::vector<Region> regions;
    JSON_FIELDS((regions, "_Regions"))
};
struct Continent {
    std::vector<Country> countries;
    JSON_FIELDS((countries, "_Countries"))
};
struct StoreList {
    std::vector<Continent> continents;
    JSON_FIELDS((continents, "_Continents"))
};

struct Environment {
    std::string MINIMUM_APP_VERSION;
    JSON_FIELDS(MINIMUM_APP_VERSION)
};
struct Configuration {
    Environment PROD;
    JSON_FIELDS(PROD)
};

std::string TypeOf(std::string_view extension) {
    if (extension == ".json") return "application/json; charset=utf-8";
    if (extension == ".csv") return "text/csv; charset=utf-8";
    if (extension == ".txt") return "text/plain; charset=utf-8";
    return "application/octet-stream";
}

}  // namespace

void Content::AddRoutes(Router& router) {
    for (const char* method : {"GET", "HEAD"})
        router.On(method, "pkgs/**", [this](const Call& call) { return Package(call); });
    router.On("GET", "news/*", [this](const Call& call) { return News(call); });
}

std::optional<std::string> Content::Find(std::vector<std::string> names) const {
    namespace fs = std::filesystem;
    std::string path = m_folder;
    for (const std::string& name : names) {
        auto joined = engine::SafeJoin(path, name);
        if (!joined) return std::nullopt;
        path = std::move(*joined);
    }
    if (!engine::FileExists(path)) return std::nullopt;
    // A link inside the folder must not lead out of it.
    std::error_code error;
    const fs::path root = fs::canonical(m_folder, error);
    const fs::path file = fs::canonical(path, error);
    if (error || std::mismatch(root.begin(), root.end(), file.begin(), file.end()).first != root.end())
        return std::nullopt;
    return path;
}

HttpReply Content::Package(const Call& call) const {
    auto names = call.places;
    names.insert(names.begin(), "pkgs");
    const auto path = Find(std::move(names));
    if (!path) return Refused(404);
    auto file = engine::ReadFile(*path);
    if (!file) return Refused(500);
    const std::string type = TypeOf(engine::FileExtension(*path));
    if (type.ends_with("charset=utf-8")) file.bytes = WithAddress(file.bytes, m_address);
    return Bytes(std::move(file.bytes), type);
}

HttpReply Content::News(const Call& call) const {
    // An error page would be read as news: without a file the document is empty.
    std::string name = call.places[0];
    if (name == "BASED_ON_DEVICE.txt") name = "en.txt";
    const auto path = Find({"news", name});
    return Bytes(path ? WithAddress(engine::ReadFileOrEmpty(*path), m_address) : std::string(), TypeOf(".txt"));
}

bool Content::IsStore(std::string_view shop) const {
    const std::string folder = m_folder + "/pkgs/AdditionalConfigs/StoreList";
    for (const std::string& path : engine::ListFilesBelow(folder, "*.json")) {
        const auto list = engine::json::Read<StoreList>(engine::ReadFileOrEmpty(path));
        if (!list) continue;
        for (const Continent& continent : list->continents)
            for (const Country& country : continent.countries)
                for (const Region& region : country.regions)
                    for (const ListedShop& listed : region.Shop)
                        if (listed.ShopID == shop) return true;
    }
    return false;
}

std::string Content::MinimumVersion() const {
    const std::string path = m_folder + "/pkgs/PlatformConfigs/ANDROID.json";
    const auto configuration = engine::json::Read<Configuration>(engine::ReadFileOrEmpty(path));
    return configuration ? configuration->PROD.MINIMUM_APP_VERSION : std::string();
}

}  // namespace ostrel::server
