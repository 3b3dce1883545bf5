#include "startup/launch/loader.h"

#include <gmock/gmock.h>

#include "accounts/users/ostrel_user_manager.h"
#include "foundation/texts/online_catalog.h"
#include "startup/content/test_world.h"

namespace ostrel {
namespace {

struct Catalog : ICustomCatalog {
    bool IsLoaded() override { return false; }
    bool IsLoadedFromBundles() override { return false; }
    engine::Event<bool>& OnLoaded() override { return onLoaded; }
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
    world.http.HoldReplies(true);
    accounts.TryLoginAsPreviousUserAndGetSavedataAdapter([](const auto&) {});

    database.onLoaded(true);
    world.Run(5);
    EXPECT_EQ(entered, 0);
    world.http.HoldReplies(false);
    world.http.ReleaseAll();
    world.Run(2);
    EXPECT_EQ(entered, 1);
    EXPECT_FALSE(loader.IsLaunching());
}

}  // namespace
}  // namespace ostrel
