#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/records/named_enum.h"
#include "engine/core/service.h"
#include "savedata/base/workflow_status.h"

// What the central manager asks of the services and screens above it. An absent one edits nothing and needs no news.
namespace ostrel {

class ICloudSave;

// The badge that a save shows.
NAMED_ENUM(SaveUISyncStatus, Disabled = 0, Synced = 1, Syncing = 2, LocalChanges = 3, Error = 4, ToDownload = 5,
           Downloading = 6, None = 7)

class IWorkflow : public engine::Service<IWorkflow> {
public:
    using Action = std::function<void()>;
    virtual ~IWorkflow() = default;
    // Stores the save through the central manager when the move is allowed.
    virtual void ChangeWorkflowStatus(std::shared_ptr<ICloudSave> save, WorkflowStatus status, Action onSuccess,
                                      Action onFail, std::string historyMessage, bool forceDeleteRevision,
                                      bool force) = 0;
    virtual bool CanModifyCSWFStatus(const ICloudSave& save, WorkflowStatus status, bool forceDeleteRevision) = 0;
};

class ISynchronisation : public engine::Service<ISynchronisation> {
public:
    virtual ~ISynchronisation() = default;
    virtual void SyncUserSavedata() = 0;
    virtual bool IsCalculatingFingerprint(const std::string& saveID) = 0;
    virtual void StopFingerprintCouroutine(const std::string& saveID) = 0;
    virtual SaveUISyncStatus GetSaveSyncStatus(const ICloudSave& save) = 0;
    virtual int GetTotalOperationCount() = 0;
};

class ISideMenu : public engine::Service<ISideMenu> {
public:
    virtual ~ISideMenu() = default;
    virtual void ClearInstantiatedButtons() = 0;
    virtual void ShowNoTab() = 0;
    virtual void Hide() = 0;
    virtual void ResetSelectionMode() = 0;
    virtual void OnCloudSyncStatusChanged(std::shared_ptr<ICloudSave> save, SaveUISyncStatus status) = 0;
    virtual void OnCloudSyncOperationCompleted(std::shared_ptr<ICloudSave> save, const std::string& teamID) = 0;
};

// --- screens that others open; what they have open is IOpenWork's to say
class ISendToStore : public engine::Service<ISendToStore> {
public:
    virtual ~ISendToStore() = default;
    virtual void Setup(std::shared_ptr<ICloudSave> save) = 0;
    virtual void ForceQuit() = 0;
};
class IClubShop : public engine::Service<IClubShop> {
public:
    virtual ~IClubShop() = default;
    virtual void RefreshOpenInbox() = 0;
};
class ICustomFlow : public engine::Service<ICustomFlow> {
public:
    virtual ~ICustomFlow() = default;
    virtual void RefreshOpenInbox() = 0;
};
class IImageExport : public engine::Service<IImageExport> {
public:
    virtual ~IImageExport() = default;
    virtual void ExportLogoInSavedata(std::shared_ptr<ICloudSave> save) = 0;  // asks the user first
};

}  // namespace ostrel
