#include "startup/launch/loader.h"

#include <gmock/gmock.h>

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "foundation/texts/online_catalog.h"
#include "refdata/products2d/sqlite_database_manager.h"
#include "refdata/products3d/custom_metadata_manager.h"
#include "startup/content/test_world.h"

namespace ostrel {
namespace {

struct Catalog : ICustomCatalog {
    bool IsLoaded() override { return isLoaded; }
    bool IsLoadedFromBundles() override { return false; }
    engine::Event<bool>& OnLoaded() override { return onLoaded; }
    bool isLoaded = false;
    engine::Event<bool> onLoaded;
};

struct Database : IProductDatabase {
    void SetOnDatabaseLoaded(std::function<void(bool)> answer) override { onLoaded = std::move(answer); }
    void InitSQLiteDatabase() override { ++preparations; }
    void ForgetDownload() override {}
    std::function<void(bool)> onLoaded;
    int preparations = 0;
};

TEST(Loader, TheCatalogStartsTheApplicationOnce) {
    StartUpWorld world;
    Catalog catalog;
    Database database;
    int entered = 0;
    world.world.GetScenes().Register("Main", {[&](engine::Object&) { ++entered; }});
    world.Add<AssetBundleManager>();
    CSVDatabase texts = CSVDatabase::OnServer("ProductsCatalog", "KEY", std::make_shared<OstrelOnlineCatalog>());
    texts.SaveLines = true, texts.NeedToParse = false;
    world.Add<DownloaderManager>().DownloadDatabases = {texts};
    Loader& loader = world.Add<Loader>();

    world.Run(2);
    loader.LoadingRoutine();  // as after a failure: what waited for the catalog before is over
    world.Run(2);
    catalog.onLoaded.Raise(true);
    EXPECT_EQ(database.preparations, 1);
    catalog.onLoaded.Raise(true);  // after an update, for instance
    EXPECT_EQ(database.preparations, 1);

    // The user of the last run is signing in again: whose saves to open is not known yet.
    OstrelUserData user;
    user.Type = OstrelUserData::UserType::Store;
    OstrelUserManager& accounts = world.Add<OstrelUserManager>();
    accounts.SaveLoggedUserDataForAutoLogin("anna", "secret", user);
    PlatformEnvironmentData services;
    services.LOGIN_SERVICE_PATH = "/login";
    accounts.SetAPIConfig(services);
    world.http.HoldReplies(true);
    accounts.TryLoginAsPreviousUserAndGetSavedataAdapter([](const auto&) {});

    database.onLoaded(true);
    world.Run(5);
    EXPECT_NE(world.world.GetScenes().ActiveName(), "Main");
    world.http.HoldReplies(false);
    world.http.ReleaseAll();
    world.Run(2);
    EXPECT_NE(world.world.GetScenes().ActiveName(), "Main") << "products must not change under an open design";
    catalog.isLoaded = true;
    world.Run(2);
    EXPECT_EQ(entered, 1);
    EXPECT_EQ(world.world.GetScenes().ActiveName(), "Main");
    EXPECT_FALSE(loader.IsLaunching());
}

// A device that has been started before, by a shop that is still signed in.
struct LaterStart : testing::Test, StartUpWorld {
    LaterStart() {
        world.GetScenes().Register("Main", {[](engine::Object&) {}});
        application.GetPreferences().SetText(Connection::DatabaseVersion_PPKey, "V_2");
        application.GetPreferences().SetText(Connection::CSVVersion_PPKey, "0");
        Add<AssetBundleManager>();
        Add<DownloaderManager>();
        Configure("V_2", "0");
        pages["/pkgs//V_2/AB_ANDROID/" + AssetBundleManifestManager::GetPlatformManifestFilename()] =
            R"({"Hash":"m","Entries":[{"Name":"a","Hash":"h"}]})";
        OstrelUserData user;
        user.Type = OstrelUserData::UserType::Store;
        user.StoreID = "1001";
        Add<OstrelUserManager>().SaveLoggedUserDataForAutoLogin("anna", "secret", user);
        Add<GameplayManager>();
    }
    // Requests there end when they have waited as long as they are willing to.
    void Silence(const std::string& part) {
        const auto isSilent = [part](const engine::HttpRequest& request) {
            return request.address.find(part) != std::string::npos;
        };
        http.SetDelay(
            [=](const engine::HttpRequest& request) { return isSilent(request) ? int(request.stallLimit * 30) : 1; });
        http.SetService([=, this](const engine::HttpRequest& request) {
            return isSilent(request) ? engine::HttpReply::Failure("silence") : Answer(request);
        });
    }
    // Never silent for long, and never done.
    void Drip(const std::string& part) {
        Silence(part);
        http.SetDelay([part](const engine::HttpRequest& request) {
            const bool drips = request.address.find(part) != std::string::npos;
            return !drips ? 1 : request.timeout > 0 ? int(request.timeout * 30) : 1'000'000;
        });
    }
    void ExpectOfflineWithin(double seconds) {
        Add<Loader>();
        Headless::Run(seconds);
        EXPECT_EQ(world.GetScenes().ActiveName(), "Main");
        EXPECT_FALSE(Connection::Self().IsOnline());
        EXPECT_FALSE(OstrelUserManager::Self()->IsGuest());
    }
};

TEST_F(LaterStart, ASilentServerIsGivenUp) {
    Add<SQLiteDatabaseManager>();
    Add<CustomMetadataManager>();
    Silence("http://");
    ExpectOfflineWithin(29);
}

TEST_F(LaterStart, ASilentAccountServiceSignsNobodyOut) {
    Silence("/login");
    ExpectOfflineWithin(29);
}

TEST_F(LaterStart, AConfigurationThatDripsIsGivenUp) {
    Drip("/PlatformConfigs/");
    ExpectOfflineWithin(125);
}

TEST_F(LaterStart, ASignInThatDripsIsGivenUp) {
    Drip("/login");
    ExpectOfflineWithin(125);
}

TEST_F(LaterStart, ALockedKeyringIsNamed) {
    RegisterFoundationPanels();
    ModalManager& dialogs = *ModalManager::Create(scene);
    world.GetScenes().Keep(*dialogs.GetObject().Parent());  // the main scene has its own
    secrets.isLocked = true;
    Add<Loader>();
    Headless::Run(3);
    EXPECT_TRUE(OstrelUserManager::Self()->IsGuest());
    EXPECT_TRUE(dialogs.AboveAll().IsAsking());
}

TEST_F(LaterStart, TablesWithoutAVersionAreNeverTheLatest) {
    RegisterFoundationPanels();
    ModalManager::Create(scene);
    application.GetPreferences().Delete(Connection::CSVVersion_PPKey);
    Add<Loader>();
    Headless::Run(3);
    EXPECT_TRUE(ModalManager::Self()->IsAsking()) << "the update is announced";
    EXPECT_NE(world.GetScenes().ActiveName(), "Main");
}

TEST_F(LaterStart, NewContentWithoutItsManifestIsFetchedAgain) {
    RegisterFoundationPanels();
    ModalManager& dialogs = *ModalManager::Create(scene);
    Configure("V_3", "1");
    Add<Loader>();
    Headless::Run(3);
    dialogs.OnConfirmPressed();  // to the download
    Headless::Run(3);
    EXPECT_TRUE(dialogs.IsAsking()) << "it has failed";
    EXPECT_EQ(application.GetPreferences().GetText(Connection::DatabaseVersion_PPKey), "V_2");
}

}  // namespace
}  // namespace ostrel
