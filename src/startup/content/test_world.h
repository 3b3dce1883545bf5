#pragma once
#include "engine/core/records/json.h"
#include "engine/platform/headless.h"
#include "foundation/configuration/build_settings.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/downloader_manager.h"

// For tests of start-up: a content server made of a table of addresses.
namespace ostrel {

// One column, as stored in its cache.
struct Words : ICSVObjectDatabase {
    std::vector<std::string> words;
    int compiled = 0;
    JSON_FIELDS(words)
    void ClearDatabase() override { words.clear(); }
    void SaveDatabaseLines(std::vector<std::string>) override {}
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override {
        const std::string& word = row[static_cast<size_t>(columns.begin()->second)];
        return word != "REFUSED" && (words.push_back(word), true);
    }
    void CompileForLoadingFromFile(CSVDatabaseType) override { ++compiled; }
};

struct StartUpWorld : engine::Headless {
    StartUpWorld() {
        BuildSettings::Self().ContentServer = "http://content";
        Connection::Reset();
        http.SetService([this](const engine::HttpRequest& request) { return Answer(request); });
    }
    engine::HttpReply Answer(const engine::HttpRequest& request) const {
        const std::string path = request.address.substr(0, request.address.find('?'));
        const auto found = pages.find(path.substr(std::string("http://content").size()));
        return found == pages.end() ? engine::HttpReply::Answer(404, "<html>no page</html>")
                                    : engine::HttpReply::Answer(200, found->second);
    }

    template <class Manager>
    Manager& Add() {
        return *scene.AddChild("Manager")->Add<Manager>();
    }
    // With a configuration and a date, the probe succeeds.
    void Configure(const std::string& package, const std::string& csv, const std::string& minimum = "1.0.0") {
        PlatformConfigData document;
        document.PROD = std::make_shared<PlatformEnvironmentData>();
        document.PROD->PACKAGE_VERSION = package;
        document.PROD->CSV_VERSION = csv;
        document.PROD->MINIMUM_APP_VERSION = minimum;
        document.PROD->UTILS_PATH = "http://content/utils/";
        document.PROD->DATE_SERVICE = "GetDate";
        document.PROD->LOGIN_SERVICE_PATH = "http://content/login";
        document.PROD->PROMPT_BACKUP_DURING_SYNC_CONFLICT = true;
        pages["/pkgs//PlatformConfigs/ANDROID.json"] = engine::json::Write(document);
        pages["/utils/GetDate"] = "2026-12-26";
    }

    std::map<std::string, std::string> pages;  // by address below the content server
};

}  // namespace ostrel
