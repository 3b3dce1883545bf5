#include "customflow/screen/bundle_revisions.h"

#include "accounts/sync/cloud_sync_manager.h"
#include "central/manager/compatibility.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/is_stored.h"
#include "central/manager/store_edit.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "customflow/screen/inbox_custom_flow_behaviour.h"
#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "review/review_host.h"

namespace ostrel {
namespace {

using RevisedBundle = std::shared_ptr<SavedataCustomBundle>;

void OnSyncNewRevisionCompleted() {
    ModalManager::Self()->HideLoadingPanel();
    if (auto* host = IReviewHost::Find()) host->CompileSelectedTeamContentPanel();
    if (auto* inbox = InboxCustomFlowBehaviour::Self()) inbox->CloseWithUserPanel();
}

void OnSyncNewRevisionFail(const RevisedBundle& revision) {
    engine::Log("<color=red> On Sync New Revision Fail</color>");
    auto* central = GameplayManager::Self();
    if (IsStored(revision)) {
        const auto team = central->CurrentSavedata().GetTeamByCustomBundleID(revision->ID);
        central->DeleteBundleSavedata(revision, team);
        team->RemoveCustomBundle(revision);
        central->CurrentActiveSavedataAdapter->DeleteCustomBundleData(revision, team, {});
    } else {
        engine::LogError("ERROR: owner kit of new revision not found in sync new revision procedure");
    }
    OnSyncNewRevisionCompleted();
    Tell("NEW_REVISION_SYNC_ERROR_MODAL_TITLE", "NEW_REVISION_SYNC_ERROR_MODAL_MESSAGE");
}

void OnSyncNewRevisionSuccess(const RevisedBundle& revision) {
    engine::Log("<color=green> On Sync New Revision Success</color>");
    OnSyncNewRevisionCompleted();
    if (auto* flow = CustomFlowBehaviour::Self()) flow->CloseCustomFlow(false);
    CloudSyncManager::Self()->SyncUserSavedata();  // it brings the revision's code
    if (auto* host = IReviewHost::Find(); host && IsStored(revision)) host->ShowInSideMenu(revision);
}

// A revision is a copy: its customs are the parent's, in the same order. What this disk has lost, the upload fetches.
bool CopyFilesToRevision(const SavedataCustomBundle& parent, const SavedataCustomBundle& revision) {
    GameplayManager& central = *GameplayManager::Self();
    for (size_t i = 0; i < parent.Customs.size(); ++i)
        for (const std::string& name : parent.Customs[i]->GetAllAssignedFileNames())
            if (central.FileExists(parent, name) &&
                !central.CopyLogoImageToNewCustom(parent.Customs[i], name, revision.Customs[i], name))
                return false;
    return true;
}

void OnRequestNewRevisionSuccess(const std::shared_ptr<ICloudSave>& parentSave, const std::string& revisionID) {
    auto* central = GameplayManager::Self();
    const auto parent = std::dynamic_pointer_cast<SavedataCustomBundle>(parentSave);
    if (!IsStored(parent)) return OnSyncNewRevisionFail(nullptr);
    engine::Log(engine::Format("Create Revision from brochure: {0}, isRevision: {1}", parent->GetName(false),
                               parent->IsRevision()));
    const RevisedBundle revision = parent->CreateNewCustomBundleRevision(revisionID, true);
    revision->RevisionData->SetRevisionCreationProcedureSucceded();
    central->CurrentSavedata().GetTeamByCustomBundleID(parent->ID)->AddCustomBundle(revision);
    // The files first: a record never names one that is still to be copied.
    if (!CopyFilesToRevision(*parent, *revision) || !StoreEdit(revision)) return OnSyncNewRevisionFail(revision);
    CloudSyncManager::Self()->FirstSyncNewRevision(
        revision, [revision](const auto&) { OnSyncNewRevisionSuccess(revision); },
        [revision](const auto&) { OnSyncNewRevisionFail(revision); });
}

void OnRequestNewRevisionFail(const std::string& errorKey) {
    ModalManager::Self()->HideLoadingPanel();
    engine::Log("Can't create new revision - " + errorKey);
    Tell("NEW_REVISION_REQUEST_FAILED_TITLE", TextOf(errorKey));
}

}  // namespace

bool CanCreateNewCustomBundleRevision(const SavedataCustomBundle& bundle) {
    return CustomFlowRights::Of(bundle).Is(CustomFlowRights::UserType::Store, WorkflowStatus::CUSTOM_APPROVED) &&
           IsFullyCompatible(bundle);
}

void RequestNewRevision(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    CloudSyncManager::Self()->RequestNewRevision_StartProcedure(bundle, engine::NewGuid(), OnRequestNewRevisionSuccess,
                                                                OnRequestNewRevisionFail);
}

void OfferNewRevision(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    constexpr const char* kTitle = "NEW_REVISION_CONFIRM_MODAL_TITLE";
    CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    Ask(flow.WhileOpen(), flow.BeforeLeaving({kTitle, "NEW_REVISION_CONFIRM_MODAL_MESSAGE", "CONTINUE", "CANCEL"}),
        [bundle] { RequestNewRevision(bundle); });
}

}  // namespace ostrel
