#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "accounts/sync/cloud_sync_conflict.h"
#include "accounts/sync/cloud_sync_operation_holder.h"
#include "accounts/sync/sync_records.h"
#include "accounts/sync_state/save_sync_state.h"
#include "accounts/users/services.h"
#include "engine/core/event.h"
#include "engine/net/http.h"
#include "savedata/savedata_code_manager.h"

namespace ostrel {

class GameplayManager;
class TimeSlice;

// Keeps the signed-in user's saves here and in the cloud the same. A pass compares both every 100 seconds, and
// whenever somebody asks; what differs is queued, one operation for each save, of which two run at a time.
//
// No edit is lost: a save counts as synchronised only when the service has said so, and whatever was edited after an
// operation was decided stays as it is until the next pass.
class CloudSyncManager : public SaveSyncState, public IUserSync {
public:
    using Save = std::shared_ptr<ICloudSave>;
    using Operation = std::shared_ptr<CloudSyncOperation>;
    using Action = std::function<void()>;
    using BoolAction = std::function<void(bool isSuccess)>;
    using SaveAction = CloudSyncOperation::SaveAction;
    using TextAction = std::function<void(const std::string&)>;
    using Kit = std::shared_ptr<SavedataKit>;
    using CustomBundle = std::shared_ptr<SavedataCustomBundle>;

    // The live one, else null; it never makes one.
    static CloudSyncManager* Self() {
        auto* world = engine::World::CurrentOrNull();
        return world ? world->FindFirst<CloudSyncManager>() : nullptr;
    }

    // --- settings
    float cloudSyncRepeatInterval_Seconds = 100;
    int maxConcurrentSyncOperations = 2;
    int maxConcurrentFileOperationsInSaveSync = 3;
    int maxEndTransactionRetries = 3;
    int maxRetriesInFileSyncOperation = 2;  // attempts
    int maxRetriesSyncOperation = 2;        // an operation that failed more often waits for the user
    double frameMilliseconds = 1;           // of a frame that a pass takes

    // --- passes
    void SyncUserSavedata() override;
    bool IsRetrievingTOC() const { return m_isRetrievingTOC; }
    void SetRetrieveTOCEnabled(bool enabled) override { m_isTOCEnabled = enabled; }
    bool IsAcceptingSaveFromInbox() const { return m_isAcceptingFromInbox; }
    void FillTeamWithRelatedPreviewSaveData(const std::string& teamID) override;

    // --- single transfers. Whoever asks hears back once, also when nothing is sent.
    // Sends a copy of a kit or custom bundle to the inbox of a shop; nobody needs to be signed in.
    void SendToStore(const Save& save, const std::string& targetShopID, Action onSuccess, Action onFail);
    // Has the service reserve the ID. Answers with a key of the text catalog when it refuses.
    using RevisionAction = std::function<void(const Save& parent, const std::string& newID)>;
    void RequestNewRevision_StartProcedure(const Save& parent, const std::string& newRevisionID,
                                           RevisionAction onSuccess, TextAction onFail);
    void FirstSyncNewRevision(const Save& revision, SaveAction onSyncSuccess, SaveAction onSyncFail);
    void DownloadSinglePreviousRevision(const std::string& saveID, const std::string& teamID,
                                        Enums::CloudSaveType saveType, SaveAction onSuccess, SaveAction onFail);
    void DownloadSingleSaveData(const std::string& saveID, const std::string& teamID, Enums::CloudSaveType saveType,
                                SaveAction onSuccess, SaveAction onFail);  // before all others
    // Uploads a save at once, even while it is being edited.
    void ForceCloudSyncSave(const Save& save, BoolAction onComplete, bool highPriority = true);
    bool IsDownloading(const std::string& saveID) const;

    // --- other requests
    // Answers only on success.
    void GetCodePrefixBinding(std::function<void(const CodePrefixBinding_Payload&)> onComplete);
    // Passes wait meanwhile. Without a connection the answer is null.
    void AcceptSaveFromInbox(std::function<void(const AcceptInbox_Response*)> onComplete, const std::string& saveID,
                             const std::string& destinationTeamID);

    // --- operations
    int GetTotalOperationCount() override { return m_operations.SyncOperationsTotalCount(); }
    int GetMaxFailedCounterReachedOperationCount() const {
        return m_operations.GetMaxFailedCounterReachedOperationCounter();
    }
    std::vector<Operation> GetMaxFailedCounterReachedSaves() const {
        return m_operations.GetMaxFailedCounterReachedOperations();
    }
    void ResetAllSyncFailedCounters() { m_operations.ClearAllOperationFailedCounters(); }
    bool RetryFailedOperation(const std::string& saveID);
    engine::Event<const CustomBundle&> OnCustomBundleDownloadCompleted;

    // --- for the accounts
    void SetHostEndpoint(const std::string& address) override { m_endpoint = address; }
    void UpdateLastAccountSwitchDate() override;
    void OnUserLogout() override;
    bool IsBusy() override { return m_isRetrievingTOC || GetTotalOperationCount() > 0; }
    std::vector<FailedOperation> GetFailedOperations() override;
    void ResetFailures() override { ResetAllSyncFailedCounters(); }

    void OnFrame() override;

protected:
    bool HasFailedOperation(const std::string& saveID) override { return m_operations.OperationOnSaveFailed(saveID); }
    bool HasOperation(const std::string& saveID) override { return m_operations.ContainsOperationOnSave(saveID); }
    Transfers GetTransfers(const std::string& saveID) override;

private:
    using Direction = CloudSyncOperation::SyncOperation;
    enum class Verdict { Start, Wait, Discard };

    // --- requests
    engine::HttpRequest MakeRequest(const std::string& method, const std::string& path) const;
    template <class Body>
    engine::HttpRequest MakePost(const std::string& path, const Body& body) const;
    bool NameShopOfAgent(engine::HttpRequest& request, bool alsoWithoutShop) const;
    engine::Routine RetrieveTOCRequest(std::shared_ptr<RetrieveTOC_Response>* answer);
    engine::Routine RetrieveSaveRequest(std::string saveID, SaveDataInfo* answer);
    engine::Routine RetrieveImageRequest(std::string saveID, std::string imageName, std::string* bytes);
    engine::Routine PutSaveRequest(Operation operation, PutSave_Response* answer);
    engine::Routine PutImageRequest(Operation operation, std::string filename, std::string path, int* code);
    engine::Routine EndTransactionRequest(std::string transactionToken, EndTransaction_APIResponse* answer);
    engine::Routine AcceptInboxRequest(std::string saveID, std::string teamID, int session,
                                       std::function<void(const AcceptInbox_Response*)> onComplete);
    engine::Routine RequestNewRevision(Save parent, std::string newRevisionID, RevisionAction onSuccess,
                                       TextAction onFail);

    // --- the pass
    engine::Routine RepeatPasses();
    engine::Routine Pass();
    void CreateSendToStoreTeamIfMissing();
    void StampOwner();
    engine::Routine TakeCodes(std::shared_ptr<const TableOfContents> contents, TimeSlice* slice);
    void RemoveFromInbox(const Save& save);
    void HandleLocalOnly(const Save& save);
    void Decide(const SaveFileInfo& entry, const Save& local);
    void CompareFingerprints(const SaveFileInfo& entry, const Save& local);
    void WithFingerprint(const Save& save, std::function<void(const Save&)> then);
    void MarkAsSynced(const Save& save, const SaveFileInfo& info);
    void Queue(Direction direction, const SaveFileInfo& entry, const Save& local, bool replacesEdits = false);

    // --- operations
    void AddToPerform(const Operation& operation, bool highPriority = false, bool force = false);
    void ExecuteNext();
    Verdict Judge(const CloudSyncOperation& operation) const;
    bool IsBeingEdited(const Save& save) const;
    bool AreFilesThere(const CloudSyncOperation& operation) const;
    void Execute(const Operation& operation);
    void Discard(const Operation& operation, int statusCode, const std::string& reason);
    void AddToFailed(const Operation& operation);
    void HandOverToRepair(const CloudSyncOperation& operation);
    // Ends an operation that ran.
    void SyncOperationCompleted(const Operation& operation);
    void PutOff(const Operation& operation, const char* reason);  // not its fault: the next pass decides
    void Tell(const Save& save, SaveUISyncStatus status);

    engine::Routine CloudSyncSave_Upload(Operation operation);
    engine::Routine CloudSyncSave_Download(Operation operation);
    engine::Routine ComputeFingerprint(Save save);
    engine::Routine TransferFiles(Operation operation, bool* isComplete);
    engine::Routine ExecuteUploadFileOperation(Operation operation, std::shared_ptr<CloudSyncFileOperationInfo> file);
    engine::Routine ExecuteDownloadFileOperation(Operation operation, std::shared_ptr<CloudSyncFileOperationInfo> file);
    bool StoreDownload(const Operation& operation);
    bool MoveToTeam(const Save& save, const std::string& teamID);

    // --- conflicts
    engine::Routine HandleConflictInSaveData(Save save);
    void ShowConflictModal(const CloudSyncConflict& conflict);
    void CloseConflictModal();

    std::string m_endpoint;
    std::string m_inboxTeamID = "SendToStore";  // holds what was sent to this shop
    CloudSyncOperationHolder m_operations;
    SavedataCodeManager m_codes;
    std::shared_ptr<const TableOfContents> m_currentTOC;  // of the last pass that succeeded
    std::deque<CloudSyncConflict> m_conflicts;            // wait for the dialog
    bool m_isShowingConflict = false;
    bool m_isTOCEnabled = true;
    bool m_isRetrievingTOC = false;
    bool m_isAcceptingFromInbox = false;
    std::string m_acceptedSaveID;
    bool m_wasEmptyTokenShown = false;
    bool m_hasCountChanged = false;
    int m_session = 0;  // another one for each account
    engine::RoutineHandle m_pass, m_repeatedPasses;
};

}  // namespace ostrel
