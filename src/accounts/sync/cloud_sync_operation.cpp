#include "accounts/sync/cloud_sync_operation.h"

#include <algorithm>

#include "central/storage/design_pictures.h"
#include "engine/core/files/digest.h"
#include "engine/core/text/text.h"
#include "savedata/savedata_team.h"

namespace ostrel {

CloudSyncOperation::CloudSyncOperation(std::string saveID, std::string teamID, Enums::CloudSaveType saveType, Save save,
                                       SyncOperation operation, SaveAction onSuccess, SaveAction onFail,
                                       bool isNewRevisionFirstSync)
    : saveID(std::move(saveID)),
      teamID(std::move(teamID)),
      saveType(saveType),
      operation(operation),
      localSave(save),
      isNewRevisionFirstSync(isNewRevisionFirstSync),
      m_givenSave(std::move(save)) {
    if (!onSuccess && !onFail) return;
    m_callbacks.push_back([this, onSuccess = std::move(onSuccess), onFail = std::move(onFail)](bool isSuccess) {
        if (isSuccess && onSuccess) onSuccess(m_givenSave ? m_givenSave : localSave);
        if (!isSuccess && onFail) onFail(m_givenSave);
    });
}

bool CloudSyncOperation::DeletesTeam() const {
    return operation == SyncOperation::Upload && saveType == Enums::CloudSaveType::TEAM && localSave &&
           localSave->GetWorkflowStatus() == WorkflowStatus::DELETED;
}

void CloudSyncOperation::AddCallback(BoolAction onComplete) {
    if (onComplete) m_callbacks.push_back(std::move(onComplete));
}

void CloudSyncOperation::Replace(const std::shared_ptr<CloudSyncOperation>& other) {
    if (other->operation != operation) return other->Answer(false);
    AddCallback([this, other](bool isSuccess) {
        if (!other->m_givenSave) other->localSave = localSave;
        other->Answer(isSuccess);
    });
}

void CloudSyncOperation::Answer(bool isSuccess) {
    for (const BoolAction& tell : std::exchange(m_callbacks, {})) tell(isSuccess);
}

void CloudSyncOperation::Abort(bool overrideStatus, int code) {
    routine.Stop();
    for (const auto& file : cloudSyncFileOperationInfos) {
        file->fileSyncCoroutine.Stop();
        file->status = CloudSyncFileOperationInfo::Status::Failed;
    }
    if (overrideStatus)
        statusCode = code;
    else if (statusCode == 200)
        statusCode = 500;
}

std::string CloudSyncOperation::ToString() const {
    return engine::Format("{0} - {1} - {2}", engine::MemberName(saveType), saveID, engine::MemberName(operation));
}

std::string StoredText(const std::shared_ptr<ICloudSave>& save) {
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save)) return engine::json::Write(*kit);
    if (const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save)) return TextToKeep(*bundle);
    if (const auto team = std::dynamic_pointer_cast<SavedataTeam>(save))
        return engine::json::Write(*team->CloneTeamDataWithoutContents());
    return {};
}

std::string ContentOf(const std::shared_ptr<ICloudSave>& save) {
    return engine::Md5Upper(StoredText(save));
}

static bool HasUnsent(const std::shared_ptr<ICloudSave>& save, bool countsDeletions) {
    const auto team = std::dynamic_pointer_cast<SavedataTeam>(save);
    return team && std::ranges::any_of(team->GetAllSaves(), [=](const auto& each) {
               return each->GetCloudSyncStatus() == Enums::CloudSyncStatus::EditedLocally &&
                      (countsDeletions || each->GetWorkflowStatus() != WorkflowStatus::DELETED);
           });
}

bool HasUnsentWork(const std::shared_ptr<ICloudSave>& team) {
    return HasUnsent(team, false);
}

bool HasUnsentSaves(const std::shared_ptr<ICloudSave>& team) {
    return HasUnsent(team, true);
}

}  // namespace ostrel
