#include "startup/launch/loader.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"
#include "foundation/texts/online_catalog.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/downloader_manager.h"
#include "startup/content/log_time.h"

namespace ostrel {

using engine::Log;
using Enums::NetworkModeEnum;

namespace {

constexpr float kBeforeProbe = 0.5f;
constexpr float kBeforeMainScene = 0.1f;

}  // namespace

void Loader::OnStart() {
    if (auto* central = ICentralManager::Find()) central->CleanAllTempFiles();
    Connection::Self().SetNetworkMode(NetworkModeEnum::OFFLINE);
    LoadingRoutine();
}

void Loader::After(float realSeconds, Then then) {
    GetWorld().GetTweens().Play(
        engine::Tween::Delay(realSeconds, Guard(m_run.Current(), std::move(then))).SetRealTime().Of(this));
}

void Loader::LoadingRoutine() {
    m_run.Drop();
    m_catalogLoaded.End();
    const engine::Preferences& preferences = engine::Application::Current().GetPreferences();
    const DownloaderManager& downloader = *DownloaderManager::Self();
    Connection& connection = Connection::Self();
    const bool isFirstStart = !preferences.Has(Connection::DatabaseVersion_PPKey);
    connection.UpdateDatabaseVersion(
        preferences.GetText(Connection::DatabaseVersion_PPKey, downloader.BundledDatabaseVersion));
    connection.CurrentCSVVersion = preferences.GetText(Connection::CSVVersion_PPKey, downloader.BundledCSVVersion);
    // Later a missing version stays missing: it asks for a download of the tables.
    if (isFirstStart || preferences.Has(Connection::CSVVersion_PPKey))
        connection.UpdateCSVVersion(connection.CurrentCSVVersion);
    if (!preferences.Has(CatalogManager::catalogVersionPlayerPrefKey)) CatalogManager::Init();
    After(kBeforeProbe, [this] {
        DownloaderManager::Self()->InternetConnectionAvailableCheck(Guard(m_run.Current(), [this](bool isAvailable) {
            if (isAvailable) return FetchConfiguration();
            DownloaderManager::Self()->LaunchProcedure_HandlePlatformConfigFromLocal();
        }));
    });
}

void Loader::FetchConfiguration() {
    DownloaderManager::Self()->GetPlatformConfigDataFromServer(
        Guard(m_run.Current(),
              [](const PlatformEnvironmentData& configuration) {
                  DownloaderManager::Self()->LaunchProcedure_HandlePlatformConfigFromServer(configuration);
              }),
        Guard(m_run.Current(), [] { DownloaderManager::Self()->LaunchProcedure_HandlePlatformConfigFromLocal(); }));
}

// --- with new content

void Loader::StartWithOnlineUpdateAvailable(const PlatformEnvironmentData& configuration) {
    Log("<color=orange> Start with Online Update Available </color>");
    const auto onProbed = [this, configuration](bool isAvailable) {
        if (isAvailable) return DownloadContent(configuration);
        Log("want to update but no internet connection");
        Ask(
            m_run.Current(), {"CONNECTION_ISSUES", "DOWNLOAD_RETRY"}, [this] { LoadingRoutine(); },
            [this] { LaunchAppWithLocalStorage(); });
    };
    Tell(m_run.Current(), "UPDATE", "UPDATE_PACKSVERSION_AVAILABLE", [this, onProbed] {
        DownloaderManager::Self()->InternetConnectionAvailableCheck(Guard(m_run.Current(), onProbed));
    });
}

void Loader::DownloadContent(const PlatformEnvironmentData& configuration) {
    const Then onReady = [this] {
        Log("Database loaded ok!");
        Connection::Self().LoadedLatestVersion = true;
        Connection::Self().SetNetworkMode(NetworkModeEnum::ONLINE);
        StartApplication();
    };
    const Then onManifestFailed = [this] {
        Log("Download PlatformManifest runtime failed");
        ShowRetryModal();
    };
    const auto onTables = [this, configuration, onReady, onManifestFailed](bool succeeded) {
        if (!succeeded) {
            Log("Download data runtime failed");
            return ShowRetryModal();
        }
        Connection::Self().PlatformConfig = configuration;
        m_hasNewContent = true;
        FetchManifest(
            configuration.PACKAGE_VERSION, [this, onReady] { PrepareProductDatabase(onReady); }, onManifestFailed);
    };
    DownloaderManager::Self()->DownloadDataRuntime(configuration.PACKAGE_VERSION, configuration.CSV_VERSION,
                                                   Guard(m_run.Current(), onTables));
}

// A version counts only once its manifest is here: with that of another one, the cache would answer with old bundles.
void Loader::FetchManifest(const std::string& version, Then onCompared, Then onFail) {
    const auto onManifest = [version,
                             onCompared](const AssetBundleManifestManager::OstrelAssetBundleManifest& manifest) {
        Connection::Self().UpdateDatabaseVersion(version);
        AssetBundleManager::Self()->ABManifestManager().CompareLocalABManifestWithRemote(manifest);
        onCompared();
    };
    AssetBundleManager::Self()->ABManifestManager().GetCurrentPlatformABManifest(
        version, Guard(m_run.Current(), onManifest), Guard(m_run.Current(), std::move(onFail)));
}

// --- with what is on the device

void Loader::LaunchAppWithLocalStorage() {
    DownloaderManager::Self()->LoadDataRuntimeFromFiles(Guard(m_run.Current(), [this](bool succeeded) {
        if (!succeeded) return ShowRetryModal();
        PrepareProductDatabase([this] { StartApplication(); });
    }));
}

void Loader::PrepareProductDatabase(Then onReady) {
    ICustomCatalog* catalog = ICustomCatalog::Find();
    if (!catalog || catalog->IsLoaded()) {
        if (catalog)
            Log(engine::Format(
                "<color=green> Custom Catalog already loaded: start application. Loaded from AB: {0}</color>",
                catalog->IsLoadedFromBundles()));
        return StartPreparation(std::move(onReady));
    }
    Log("<color=orange> Custom Catalog is still loading, wait for it to be finished before starting the application "
        "</color>");
    // Once: the catalog loads again after an update.
    m_catalogLoaded = catalog->OnLoaded().Subscribe(Guard(m_run.Current(), [this, onReady](bool) {
        const Then ready = onReady;  // the subscription holds it
        m_catalogLoaded.End();
        StartPreparation(ready);
    }));
}

void Loader::StartPreparation(Then onReady) {
    IProductDatabase* database = IProductDatabase::Find();
    if (!database) return onReady();
    database->SetOnDatabaseLoaded(Guard(m_run.Current(), [this, onReady](bool succeeded) {
        if (succeeded) return onReady();
        engine::LogError("Database not loaded!");
        ShowRetryModal();
    }));
    database->InitSQLiteDatabase();
}

void Loader::ShowRetryModal() {
    Tell(m_run.Current(), "LOADING", "LOADING_ERROR", [this] { LoadingRoutine(); }, "RETRY");
}

// --- into the application

void Loader::StartApplication() {
    Log(engine::Format("<color=orange>loadedLatestVersion </color> : {0}", Connection::Self().LoadedLatestVersion));
    // Also when this launch took a second attempt, which found the versions stored already.
    if (std::exchange(m_hasNewContent, false)) Connection::Self().OnOnlineUpdateApplied.Raise();
    SetupProductTexts();
    const Then onFail = [this] {
        Log(LogTime() + " - Error during retrieval of AB_Manifest");
        Connection::Self().SetNetworkMode(NetworkModeEnum::OFFLINE);
        EnterApplication();
    };
    // A server that gave no configuration is not waited for again: the periodic check fetches both.
    if (!Connection::Self().isConfigurationApplied) return onFail();
    FetchManifest(Connection::Self().CurrentDatabaseVersion, [this] { EnterApplication(); }, onFail);
}

void Loader::SetupProductTexts() {
    const CSVDatabase record = DownloaderManager::Self()->GetCSVDatabase("ProductsCatalog");
    auto* catalog = dynamic_cast<OstrelOnlineCatalog*>(record.dataObject.get());
    if (!catalog) return engine::LogError("There is no table of product texts.");
    if (catalog->CatalogDictionary.empty()) catalog->CompileForLoadingFromFile(record.CSVType);
    CatalogManager::SetupOnlineDictionary(catalog->CatalogDictionary);
}

void Loader::EnterApplication() {
    if (auto* central = ICentralManager::Find()) central->TryAutomaticLogin();
    After(kBeforeMainScene, [this] {
        if (DownloaderManager::NeedsOnlineCheck()) {
            Log("Application started in Offline Mode - Do periodic online check");
            if (auto* central = ICentralManager::Find()) central->StartPeriodicOnlineCheckCoroutine();
        }
        Start(LoadMainScene());
    });
}

engine::Routine Loader::LoadMainScene() {
    co_await engine::NextFrame();
    const auto load = GetWorld().GetScenes().LoadInBackground("Main");
    load->allowActivation = false;
    while (!load->IsDone()) {
        // Work done before the user's saves are open would end up among those of a guest.
        const auto* accounts = OstrelUserManager::Self();
        // Nor may products change under an open design: a new version's catalog may still be on its way.
        ICustomCatalog* catalog = ICustomCatalog::Find();
        const bool waits = (accounts && !accounts->Session()) || (catalog && !catalog->IsLoaded());
        if (load->Progress() >= 0.9f && !waits) load->allowActivation = true;
        co_await engine::NextFrame();
    }
    m_isLaunching = false;
    PeriodicLatestVersionCheck();
}

engine::Routine Loader::TellOfNewerContent() {
    const engine::Awaited<bool> hasRead;
    Announce([onRead = hasRead.Receiver(true)](ModalManager& dialogs) {
        dialogs.ShowMinVersionModal(TextOf("OSTREL_CUSTOM"), TextOf("UPDATE_AVAILABLE_RESTART_APP_PROMPT"), onRead,
                                    true);
    });
    co_await hasRead;
}

void Loader::LookForNewerContent() {
    if (!m_isLaunching) PeriodicLatestVersionCheck();  // a launch ends with one
}

void Loader::PeriodicLatestVersionCheck() {
    Log("Latest Version Periodic Check");
    const engine::Owner check = m_check.Begin();
    const Then checkLater = Guard(check, [this, check] {
        After(periodicLatestVersionCheckDelaySeconds, Guard(check, [this] { PeriodicLatestVersionCheck(); }));
    });
    const Then tell = Guard(check, [this, checkLater] {
        // Such a program gets no new content: its own update is what it needs.
        if (Connection::Self().NetworkMode() == NetworkModeEnum::OFFLINE_VERSION_TOO_OLD) return;
        if (!m_notice.IsRunning()) m_notice = Start(TellOfNewerContent());  // one, however long nobody is there
        checkLater();
    });
    DownloaderManager::Self()->LatestVersionCheck(checkLater, tell, checkLater);
}

}  // namespace ostrel
