#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/text/dates.h"
#include "foundation/enums.h"
#include "savedata/base/related_file_info.h"
#include "savedata/base/save_message_history.h"
#include "savedata/base/savedata_code_manager.h"
#include "savedata/base/send_to_store_info.h"
#include "savedata/base/workflow_status.h"

namespace engine {
class Routine;
}

namespace ostrel {

// A save that is stored in its team's folder and synchronised: a team, a kit or a custom bundle. Always held by a
// shared pointer.
class ICloudSave : public std::enable_shared_from_this<ICloudSave> {
public:
    virtual ~ICloudSave() = default;

    virtual const std::string& GetFingerprint() const = 0;
    virtual const std::string& GetID() const = 0;
    virtual void SetID(const std::string& newID) = 0;
    virtual std::string GetName(bool ignoreSaveCode) const = 0;  // with the server's code before it, unless ignored
    virtual void SetName(const std::string& newName) = 0;
    virtual std::string GetDetail() const = 0;
    virtual void SetDetail(const std::string& newDetail) = 0;
    virtual std::string GetFormattedCode() const = 0;  // empty while the server has issued none
    virtual const std::string& GetModificationUser() const = 0;
    virtual const std::string& GetModificationDeviceName() const = 0;
    virtual const std::string& GetModificationDeviceID() const = 0;
    virtual const std::string& GetModificationDate() const = 0;
    virtual Enums::CloudSyncStatus GetCloudSyncStatus() const = 0;
    virtual void SetCloudSyncStatus(Enums::CloudSyncStatus status) = 0;  // a locked save takes only Synced
    virtual WorkflowStatus GetWorkflowStatus() const = 0;
    virtual void SetWorkflowStatus(WorkflowStatus status) = 0;
    virtual std::vector<std::shared_ptr<RelatedFileInfo>>& GetRelatedFileInfos() = 0;  // the save's own list
    virtual void SetOwnerUserID(const std::string& id, bool overrideID) = 0;
    virtual const std::string& GetOwnerUserID() const = 0;
    // Brings the related files up to date and starts the job that computes the fingerprint.
    virtual void CalculateFingerprint(std::function<void()> onComplete) = 0;
    // Lists every file that the record uses; may delete those that drop out.
    virtual void UpdateRelatedFileInfos(bool deleteRemovedFiles) = 0;
    // The job itself. `savedata` is this record.
    virtual engine::Routine UpdateFingerprint(std::shared_ptr<ICloudSave> savedata,
                                              std::function<void()> onComplete) = 0;
    virtual void SetRelatedFileFingerprintUpdated(const std::string& filename, bool updated,
                                                  const std::string& fingerprint) = 0;
    virtual bool RelatedFileInfoContains(const std::string& filename) const = 0;
    virtual Enums::CloudSaveType GetCloudSaveType() const = 0;
    virtual void SetLastSyncFingerprint(const std::string& fingerprint) = 0;
    virtual const std::string& GetLastSyncFingerprint() const = 0;
    virtual const std::string& GetCreationDate() const = 0;
    virtual const std::string& GetCreationUser() const = 0;
    virtual const std::string& GetCreationDeviceID() const = 0;
    virtual const std::string& GetLastFailedSyncTryDate() const = 0;
    virtual void SetLastFailedSyncTryDate(const std::string& date) = 0;
    virtual bool IsFromInbox() const = 0;
    virtual void SetFromInbox(bool value) = 0;
    virtual std::shared_ptr<SendToStoreInfo> GetSTSInfo() const = 0;
    virtual void SetSTSInfo(std::shared_ptr<SendToStoreInfo> stsInfo) = 0;
    virtual std::string GetFingerprintFromFilename(const std::string& filename) const = 0;
    virtual std::shared_ptr<RelatedFileInfo> GetRelatedFileInfoByFilename(const std::string& filename) const = 0;
    virtual std::vector<std::shared_ptr<RelatedFileInfo>> GetAllLogoRFI() const = 0;
    virtual std::shared_ptr<SaveMessageHistory> GetMessageHistory() const = 0;
    virtual void AddToMessageHistory(std::shared_ptr<MessageEntry> entry, bool setReadAll) = 0;
    virtual engine::Instant GetLatestWFStatusChangeDate() const = 0;
    virtual Enums::CSPatchWorkflow GetCSPatchWorkflow() const = 0;
    virtual void SetCSPatchWorkflow(Enums::CSPatchWorkflow patchWorkflow) = 0;
    // Takes the server's code; true when that changed anything.
    virtual bool UpdateSavedataCodeInfo(const SavedataCodeManager::SavedataCodeDescriptor& descriptor) = 0;
    virtual bool GetAvoidDeletionIfLocalOnly() const = 0;
    virtual void SetAvoidDeletionIfLocalOnly(bool value) = 0;
    virtual void SetCreationDate(bool overrideDate) = 0;
    virtual int GetSavedataVersion() const = 0;
    virtual void SetSavedataVersion(int version) = 0;
    virtual int GetSyncVersion() const = 0;
    virtual void SetSyncVersion(int version) = 0;
    virtual int GetServerOverrideSyncVersion() const = 0;
    virtual void SetServerOverrideSyncVersion(int version) = 0;
};

}  // namespace ostrel
