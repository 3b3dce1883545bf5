#include <gmock/gmock.h>

#include "startup/content/services.h"
#include "startup/content/test_world.h"

namespace ostrel {
namespace {

using enum Enums::NetworkModeEnum;

struct Accounts : IAccounts {
    void SetAPIConfig(const PlatformEnvironmentData&) override { ++configured; }
    bool IsGuest() override { return isGuest; }
    void LoginRequestFromOfflineMode(std::function<void()> onSuccess, std::function<void()> onFailure) override {
        (canSignIn ? onSuccess : onFailure)();
    }
    ClubsRequest GetClubsRequest() override { return {"http://content/clubs", "token", "Sport Shop"}; }
    bool isGuest = false, canSignIn = true;
    int configured = 0;
};

struct Central : ICentralManager {
    void CleanAllTempFiles() override {}
    void TryAutomaticLogin() override {}
    void StartPeriodicOnlineCheckCoroutine() override {}
    void SetPromptBackupDuringSyncConflict(bool prompts) override { offersBackups = prompts; }
    bool offersBackups = false;
};

class Connecting : public testing::Test {
protected:
    void GoOnline() {
        downloader.RetrievePlatformConfigRequest_FromOfflineMode();
        world.Run(1);
    }
    StartUpWorld world;
    Accounts accounts;
    Central central;
    DownloaderManager& downloader = world.Add<DownloaderManager>();
    Connection& connection = Connection::Self();
};

TEST_F(Connecting, TheProbeAnswersOnceThenSwitchesTheMode) {
    const struct {
        const char* name;
        std::function<void()> prepare;
        bool expected;
    } cases[] = {
        {"everything answers", [&] { world.Configure("V_2", "1"); }, true},
        {"no date", [&] { world.pages.erase("/utils/GetDate"); }, false},
        {"unreadable configuration", [&] { world.pages["/pkgs//PlatformConfigs/ANDROID.json"] = "<html>"; }, false},
        {"no such environment", [&] { world.pages["/pkgs//PlatformConfigs/ANDROID.json"] = "{}"; }, false},
        {"no network", [&] { world.Configure("V_2", "1"), world.http.SetOnline(false); }, false},
    };
    for (const auto& [name, prepare, expected] : cases) {
        prepare();
        const auto before = connection.NetworkMode();
        std::vector<bool> answers;
        downloader.InternetConnectionAvailableCheck([&](bool isAvailable) {
            answers.push_back(isAvailable);
            EXPECT_EQ(connection.NetworkMode(), before) << name;
        });
        world.Run(1);
        EXPECT_THAT(answers, testing::ElementsAre(expected)) << name;
        EXPECT_EQ(connection.IsOnline(), expected) << name;
    }
}

TEST_F(Connecting, AProgramThatIsTooOldStaysSo) {
    world.Configure("V_2", "1", "99");
    GoOnline();
    EXPECT_EQ(connection.NetworkMode(), OFFLINE_VERSION_TOO_OLD);
    world.Configure("V_2", "1");
    connection.SetNetworkMode(OFFLINE);  // as after a manifest that cannot be had
    downloader.InternetConnectionAvailableCheck({});
    world.Run(1);
    EXPECT_EQ(connection.NetworkMode(), OFFLINE_VERSION_TOO_OLD);
    EXPECT_FALSE(DownloaderManager::NeedsOnlineCheck());
}

TEST_F(Connecting, OnlineMeansWithAddressesAndSignedIn) {
    world.Configure("", "");
    GoOnline();
    EXPECT_EQ(connection.NetworkMode(), OFFLINE) << "a configuration without content";

    // Some other feature looks for a connection and finds one.
    downloader.InternetConnectionAvailableCheck({});
    world.Run(1);
    EXPECT_TRUE(connection.IsOnline() && DownloaderManager::NeedsOnlineCheck());

    world.Configure("V_2", "1");
    connection.SetNetworkMode(OFFLINE);
    for (const std::string& page : {world.pages["/pkgs//PlatformConfigs/ANDROID.json"], std::string("a date")})
        world.http.Enqueue(engine::HttpReply::Answer(200, page));
    world.http.Enqueue(engine::HttpReply::Answer(500));
    GoOnline();
    EXPECT_EQ(connection.NetworkMode(), OFFLINE) << "the configuration was there for the probe only";

    accounts.canSignIn = false;
    GoOnline();
    EXPECT_EQ(connection.NetworkMode(), OFFLINE) << "no sign-in";

    accounts.canSignIn = true;
    GoOnline();
    EXPECT_TRUE(connection.IsOnline());
    EXPECT_FALSE(DownloaderManager::NeedsOnlineCheck());
    EXPECT_EQ(connection.utilsServiceURL, "http://content/utils/");
    EXPECT_TRUE(central.offersBackups) << "as after a start with a network";
}

TEST_F(Connecting, TheCheckForNewContentAnswersOnce) {
    connection.CurrentDatabaseVersion = "V_2", connection.CurrentCSVVersion = "1";
    const auto check = [&] {
        std::string answers;
        downloader.LatestVersionCheck([&] { answers += "latest"; }, [&] { answers += "newer"; },
                                      [&] { answers += "error"; });
        world.Run(1);
        return answers;
    };
    world.Configure("V_2", "1");
    EXPECT_EQ(check(), "latest");
    EXPECT_FALSE(connection.HasNewerContent());
    world.Configure("V_2", "2");
    EXPECT_EQ(check(), "newer");
    EXPECT_TRUE(connection.LoadedLatestVersion && connection.HasNewerContent()) << "since the start";
    connection.CurrentCSVVersion = "2";
    EXPECT_FALSE(connection.HasNewerContent()) << "it has been downloaded";
    world.Configure("V_3", "2");
    downloader.InternetConnectionAvailableCheck({});
    world.Run(1);
    EXPECT_TRUE(connection.HasNewerContent()) << "every probe tells";
    world.pages["/pkgs//PlatformConfigs/ANDROID.json"] = "{\"PROD\":";
    EXPECT_EQ(check(), "error");
    world.pages.clear();
    EXPECT_EQ(check(), "error");
}

TEST_F(Connecting, AnErrorPageIsNeitherTextsNorStoresNorClubs) {
    connection.SetNetworkMode(ONLINE);
    const std::string lists = "/pkgs//AdditionalConfigs";
    connection.StoreListVersion = "2";
    const auto ask = [&] {
        std::string answers;
        downloader.UpdateAppCatalog("7", [&] { answers += "texts "; }, [&] { answers += "- "; });
        downloader.GetOstrelStoreListForSTS([&](const auto& list) { answers += list ? "stores " : "- "; });
        downloader.Start(downloader.GetRegisteredClubsForPublishing(
            [&](const RegisteredClubsResponse& response) { answers += response.clubs.at(0).club_id; },
            [&](const std::string&) { answers += "-"; }));
        world.Run(1);
        return answers;
    };
    EXPECT_EQ(ask(), "- - -");
    world.pages = {{lists + "/AppCatalog/7/appCatalog.json", "{\"keys\":[]}"},
                   {lists + "/StoreList/V_2/OstrelStoreList.json", "{}"},
                   {"/clubs", "no list"}};
    EXPECT_EQ(ask(), "- - -");
    world.pages = {{lists + "/AppCatalog/7/appCatalog.json",
                    R"({"keys":[{"key":"LOADING","entries":[{"lang":"en","value":"Loading"}]}]})"},
                   {lists + "/StoreList/V_2/OstrelStoreList.json", R"({"_Continents":[{"_ContinentName":"EUROPA"}]})"},
                   {"/clubs", R"([{"club_id":"77"}])"}};
    EXPECT_EQ(ask(), "texts stores 77");
    EXPECT_EQ(world.http.Requests().back().headers.back().second, "Sport Shop");
}

}  // namespace
}  // namespace ostrel
