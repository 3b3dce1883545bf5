#include "refdata/products2d/sqlite_database_manager.h"

#include "engine/core/files/files.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/scenes.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "refdata/products2d/sqlite_connection.h"
#include "refdata/tables/sku_updates.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/bundle_names.h"
#include "startup/content/connection.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {

using engine::Log;

namespace {

constexpr const char* kName = "SQLITEDatabaseManager -> ";
constexpr const char* kNotSaved = "<color=cyan>SQLITEDatabaseManager -> Error during saving database</color>";
constexpr const char* kNotInBundle =
    "<color=cyan>SQLITEDatabaseManager -> Error during loading 2D Database as raw data from Asset Bundle</color>";

void LogStep(const std::string& text) {
    Log("<color=cyan>" + (kName + text) + "</color>");
}

// "Db2DInfo.asset" is asked for as "db2dinfo".
std::string InformationAsset() {
    const std::string file = BundleNames::Database2DSOFileName;
    return engine::ToLower(file.substr(0, file.find('.')));
}

void ReadInformation(const std::optional<std::string>& text, Database2DInfo& info) {
    if (text && engine::json::Overwrite(info, *text)) {
        Log("<color=green> SO database 2D info updated </color>");
    } else {
        Log("<color=red>SQLITEDatabaseManager -> Error during loading SO DbInfo from  Asset Bundle</color>");
    }
}

std::string WhyUnreadable(const std::string& path) {
    try {
        const DatabaseController readable(path);
        const char* faults = "SELECT COUNT(*) FROM pragma_quick_check WHERE quick_check != 'ok'";
        return SQLiteConnection(path).Number(faults) > 0 ? "a page is damaged" : "";
    } catch (const std::exception& unreadable) {
        return unreadable.what();
    }
}

}  // namespace

void SQLiteDatabaseManager::OnWake() {
    GetWorld().GetScenes().Keep(GetObject());
    databaseFilePath = engine::JoinPath(engine::Application::Current().FilesFolder(), databaseFileName);
    if (const auto shipped = engine::Bundle::OpenFile(bundled2DProductsDatabase))
        engine::json::Overwrite(dbInfo, shipped->Read(InformationAsset()).value_or(""));
}

void SQLiteDatabaseManager::Report(bool isReady) {
    const auto receiver = OnDatabaseLoaded;  // it may set another one
    if (receiver) receiver(isReady);
}

void SQLiteDatabaseManager::InitSQLiteDatabase() {
    if (isDbInitialized) return Report(true);
    if (isDownloadingDb) return;
    isDownloadingDb = true;
    DownloaderManager::Self()->InternetConnectionAvailableCheck(engine::Guard(this, [this](bool isConnected) {
        const bool hasServer = isConnected && !DownloaderManager::Self()->IsShippedContent();
        if (!isConnected) LogStep("Not connected to internet");
        hasServer ? InstallFromBundle() : InstallLocalCopy();
    }));
}

void SQLiteDatabaseManager::InstallFromBundle() {
    const auto release = [url = AssetBundleManager::Self()->Get2DProductDatabaseURL()] {
        if (auto* bundles = AssetBundleManager::Self()) bundles->UnloadBundle(url, false);
    };
    const auto onFailed = engine::Guard(this, [this] {
        DatabaseLoadFailed(
            "<color=cyan>SQLITEDatabaseManager -> Error during loading 2D Database Asset Bundle</color>");
        Report(false);
    });
    const auto onBundle = engine::Guard(
        this,
        [this, release](const AssetBundlePtr& bundle) {
            const std::string file = BundleNames::Database2DFileName;
            const auto install = [this, release, bundle](std::optional<std::string> bytes) {
                const Saving saving = bytes ? Save(*bytes) : Saving::Unreadable;
                const bool keepsPresent = saving == Saving::NotWritten && WhyUnreadable(databaseFilePath).empty();
                if (saving != Saving::Done && !keepsPresent) {
                    DatabaseLoadFailed(bytes ? kNotSaved : kNotInBundle);
                    Report(false);
                    return release();
                }
                // The bundle's information is that of the bundle's database.
                const bool isOfBundle = !keepsPresent || engine::ReadFileOrEmpty(databaseFilePath) == *bytes;
                Connection::Self().lacks2DDatabase = !isOfBundle;
                InitOstrel2DDatabase();
                if (!IsAlive() || !isOfBundle) return release();
                Init2DDatabaseInfoSO(bundle, release);
            };
            bundle->LoadBytes(file.substr(0, file.find('.')), engine::Guard(this, install, release));
        },
        release);
    AssetBundleManager::Self()->Get2DProductsDatabaseAB(onBundle, onFailed);
}

// The network may have gone between a new version's manifest and its database.
void SQLiteDatabaseManager::InstallLocalCopy() {
    const std::string bundle = BundleNames::WithExtension(BundleNames::Database2DProductsBundleName);
    auto* bundles = AssetBundleManager::Self();
    const auto* entry = bundles ? bundles->ABManifestManager().Find(bundle) : nullptr;
    Connection::Self().lacks2DDatabase = !DownloaderManager::Self()->IsShippedContent();
    if (CheckSavedDatabaseInPersistentDataPath() && WhyUnreadable(databaseFilePath).empty()) {
        if (entry && entry->Downloaded) Connection::Self().lacks2DDatabase = false;
        LogStep("Database already present in persistent data path");
        return InitOstrel2DDatabase();
    }
    LogStep("Generate database from file bundled with the build");
    const auto shipped = engine::Bundle::OpenFile(bundled2DProductsDatabase);
    const auto bytes = shipped ? shipped->Read(BundleNames::Database2DFileName) : std::nullopt;
    if (!SaveDatabaseOnPersistentDataPathFromBytes(bytes.value_or(""))) return Report(false);
    InitOstrel2DDatabase();
}

bool SQLiteDatabaseManager::CheckSavedDatabaseInPersistentDataPath() const {
    return engine::FileExists(databaseFilePath);
}

bool SQLiteDatabaseManager::SaveDatabaseOnPersistentDataPathFromBytes(std::string_view bytes) {
    if (Save(bytes) == Saving::Done) return true;
    DatabaseLoadFailed(kNotSaved);
    return false;
}

SQLiteDatabaseManager::Saving SQLiteDatabaseManager::Save(std::string_view bytes) {
    LogStep("Saving database in persistent data path");
    const std::string beside = databaseFilePath + ".new";
    std::string trouble = engine::WriteFileAtomically(beside, bytes).message;
    const bool isWritten = trouble.empty();
    if (isWritten) trouble = WhyUnreadable(beside);
    const bool isUnreadable = isWritten && !trouble.empty();
    if (trouble.empty()) trouble = engine::MoveFile(beside, databaseFilePath).message;
    if (trouble.empty()) {
        LogStep("Database saved");
        return Saving::Done;
    }
    engine::LogWarning(kName + trouble);
    if (const auto deleted = engine::DeleteFile(beside); !deleted) engine::LogWarning(deleted.message);
    return isUnreadable ? Saving::Unreadable : Saving::NotWritten;
}

void SQLiteDatabaseManager::InitOstrel2DDatabase() {
    LogStep("Database final initialization");
    try {
        controller = std::make_unique<DatabaseController>(databaseFilePath);
        isDbInitialized = true;
        isDownloadingDb = isDbError = false;
        LogStep("Database INITIALIZED");
    } catch (const std::exception& unreadable) {
        controller.reset();
        engine::LogError(unreadable.what());
        DatabaseLoadFailed("<color=cyan>SQLITEDatabaseManager -> ERROR DURING DATABASE INITIALIZATION</color>");
    }
    Report(isDbInitialized);
}

void SQLiteDatabaseManager::DatabaseLoadFailed(const std::string& text) {
    isDbError = true;
    isDownloadingDb = isDbInitialized = false;
    engine::LogError(text);
}

void SQLiteDatabaseManager::Init2DDatabaseInfoSO(AssetBundlePtr bundle, std::function<void()> onComplete) {
    const auto read = [this, onComplete](const std::optional<std::string>& text) {
        ReadInformation(text, dbInfo);
        if (onComplete) onComplete();
    };
    bundle->LoadBytes(InformationAsset(), engine::Guard(this, read, onComplete));
}

std::optional<Ostrel2D::Model::FullVariant> SQLiteDatabaseManager::getFullVariantWithSKU(const std::string& sku) {
    return controller ? controller->getFullVariantWithSKU(sku) : std::nullopt;
}

std::vector<Ostrel2D::Model::VariantArea> SQLiteDatabaseManager::getAreasFromSKU(const std::string& sku) {
    return controller ? controller->getAreasFromSKU(sku) : std::vector<Ostrel2D::Model::VariantArea>();
}

std::string SQLiteDatabaseManager::GetUpdatedUniformSKU(const std::string& sku) {
    return SKUUpdateHandler::GetUpdatedUniformSKU(sku);
}

}  // namespace ostrel
