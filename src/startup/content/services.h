#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/service.h"

// What start-up asks of the folders above. Whoever implements one derives from it; an absent one is skipped.
namespace ostrel {

struct PlatformEnvironmentData;

// The account service.
class IAccounts : public engine::Service<IAccounts> {
public:
    // The shop that an agent works for counts as the user.
    struct ClubsRequest {
        std::string address, token;
        std::string agentShopName;  // empty: no agent at work for a shop
    };
    virtual ~IAccounts() = default;
    virtual void SetAPIConfig(const PlatformEnvironmentData& configuration) = 0;
    virtual bool IsGuest() = 0;
    // Answers once; never for a guest.
    virtual void LoginRequestFromOfflineMode(std::function<void()> onSuccess, std::function<void()> onFailure) = 0;
    virtual ClubsRequest GetClubsRequest() = 0;
};

// The central manager.
class ICentralManager : public engine::Service<ICentralManager> {
public:
    virtual ~ICentralManager() = default;
    virtual void CleanAllTempFiles() = 0;
    virtual void TryAutomaticLogin() = 0;
    virtual void StartPeriodicOnlineCheckCoroutine() = 0;  // as long as DownloaderManager::NeedsOnlineCheck
    virtual void SetPromptBackupDuringSyncConflict(bool prompts) = 0;
};

class IAttachmentRules : public engine::Service<IAttachmentRules> {
public:
    virtual ~IAttachmentRules() = default;
    virtual void OverrideSupportedExtensionFromPlatformConfig(const std::vector<std::string>& genericNames) = 0;
    virtual void OverrideAttachmentMaxFileSizeFromPlatformConfig(int kilobytes) = 0;
};

// The panel with the signed-in user.
class IUserPanel : public engine::Service<IUserPanel> {
public:
    virtual ~IUserPanel() = default;
    virtual void UpdateSyncIndicator(int pendingSaves) = 0;
};

// The catalog of 3D products. It loads itself after AssetBundleManager::OnInitComplete, and again after
// Connection::OnOnlineUpdateApplied.
class ICustomCatalog : public engine::Service<ICustomCatalog> {
public:
    virtual ~ICustomCatalog() = default;
    virtual bool IsLoaded() = 0;
    virtual bool IsLoadedFromBundles() = 0;
    virtual engine::Event<bool>& OnLoaded() = 0;
};

// The database of 2D products.
class IProductDatabase : public engine::Service<IProductDatabase> {
public:
    virtual ~IProductDatabase() = default;
    // Replaces the receiver of the result: once for each preparation.
    virtual void SetOnDatabaseLoaded(std::function<void(bool)> onLoaded) = 0;
    virtual void InitSQLiteDatabase() = 0;
    virtual void ForgetDownload() = 0;  // a preparation under way has failed; the next may start
};

// The start-up sequence.
class ILauncher : public engine::Service<ILauncher> {
public:
    virtual ~ILauncher() = default;
    virtual void LoadingRoutine() = 0;
    virtual void StartWithOnlineUpdateAvailable(const PlatformEnvironmentData& configuration) = 0;
    virtual void LaunchAppWithLocalStorage() = 0;
    virtual void LookForNewerContent() = 0;  // the program has come back online
};

}  // namespace ostrel
