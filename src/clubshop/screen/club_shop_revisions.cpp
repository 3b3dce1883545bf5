// New revisions of a kit, and older ones.
#include "accounts/sync/cloud_sync_manager.h"
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/kit_copy.h"
#include "clubshop/rules/publishing/registered_clubs.h"
#include "clubshop/rules/workflow_kinds.h"
#include "clubshop/screen/club_shop_manager.h"
#include "clubshop/screen/inbox/inbox_club_shop_behaviour.h"
#include "clubshop/screen/stored_kits.h"
#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "review/review_host.h"
#include "savedata/base/concerns.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {

void ClubShopManager::RequestNewRevision(const Kit& parent) {
    if (!IsLabWorkflow(parent->CSPatchWorkflow) || User().LabOstrelAvailable || !AreRightsKnown())
        return CreateNewRevision(parent);
    // The revision would leave the laboratory, as its shop has; its club may not have.
    ModalManager::Self()->ShowLoadingPanel("REQUESTING_REVISION");
    const auto decide = [this, parent, session = OstrelUserManager::Self()->Session()](const auto& list) {
        ModalManager::Self()->HideLoadingPanel();
        if (!session) return;
        const InfoClubZaruvev* club = FindTargetClub(*parent, list.clubs);
        if (!club || club->lab_ostrel != "1") return CreateNewRevision(parent);
        Tell("NEW_REVISION_REQUEST_FAILED_TITLE", TextOf("NEW_REVISION_CLUB_OF_LABORATORY", club->team_name));
    };
    const auto fail = [](const std::string& error) {
        engine::Log("ERROR: " + error);
        ModalManager::Self()->HideLoadingPanel();
        Tell("NETWORK_ERROR_TITLE", "NETWORK_ERROR_MESSAGE");
    };
    Start(DownloaderManager::Self()->GetRegisteredClubsForPublishing(decide, fail));
}

void ClubShopManager::CreateNewRevision(const Kit& parent) {
    const auto create = [this, parent](const auto&, const std::string& id) { OnRequestNewRevisionSuccess(parent, id); };
    CloudSyncManager::Self()->RequestNewRevision_StartProcedure(
        parent, engine::NewGuid(), engine::Guard(this, create), [](const std::string& errorKey) {
            engine::Log("New revision refused: " + errorKey);
            Tell("NEW_REVISION_REQUEST_FAILED_TITLE", TextOf(errorKey));
        });
}

void ClubShopManager::OnRequestNewRevisionSuccess(const Kit& parent, const std::string& revisionID) {
    const Kit revision = parent->CreateNewKitRevision(revisionID, true);
    revision->RevisionData->SetRevisionCreationProcedureSucceded();
    const Team team = FindTeamOf(*parent);
    if (team) team->AddKit(revision);
    if (!team || !CopyFilesOfKit(parent, revision) || !StoreKit(revision)) return OnSyncNewRevisionFail(revision);
    CloudSyncManager::Self()->FirstSyncNewRevision(
        revision, engine::Guard(this, [this, revision](const auto&) { OnSyncNewRevisionSuccess(revision); }),
        [revision](const auto&) { OnSyncNewRevisionFail(revision); });
}

void ClubShopManager::OnSyncNewRevisionSuccess(const Kit& revision) {
    ModalManager::Self()->HideLoadingPanel();
    StoreKit(revision);
    CloseClubShop(false);
    CloudSyncManager::Self()->SyncUserSavedata();
    InboxClubShopBehaviour::Self()->Leave();
    if (auto* host = IReviewHost::Find()) host->ShowInSideMenu(revision);
}

void ClubShopManager::OnSyncNewRevisionFail(const Kit& revision) {
    if (const Team team = FindTeamOf(*revision)) {
        GameplayManager::Self()->DeleteLocalKitData(revision);
        team->RemoveKit(revision);
    } else {
        engine::LogError("ERROR: owner kit of new revision not found in sync new revision procedure");
    }
    if (auto* host = IReviewHost::Find()) host->CompileSelectedTeamContentPanel();
    Tell("NEW_REVISION_SYNC_ERROR_MODAL_TITLE", "NEW_REVISION_SYNC_ERROR_MODAL_MESSAGE");
}

void ClubShopManager::RestoreRevisionFromParent() {
    const Kit parent = FindRevisionParent(*m_kit);
    if (!parent) return Tell("ERROR_GENERIC", "CS_REVISION_PARENT_MISSING");
    const Kit restored = parent->CreateNewKitRevision(m_kit->ID, false);
    if (!CopyFilesOfKit(parent, restored)) return Tell("OSTREL_CUSTOM", "ERROR_INTERNAL_GENERIC");
    // The cloud knows the revision already, and what was said about it stays.
    Take(*restored, *m_kit, {Concern::Identity, Concern::Round});
    m_kit->OverrideData(*restored);
    StoreKit(m_kit);
    ShowKit();  // the opening may yet be refused
    OpenClubShopOnKit(m_kit);
}

void ClubShopManager::OpenPreviousRevision(const Kit& revision) {
    if (RefuseIfVersionTooOld() || RefuseIfCatalogueIsMissing()) return;
    m_latestRevisionID = m_kit->ID;
    m_olderRevisionID = revision->ID;
    OpenClubShopOnKit(revision);
}

void ClubShopManager::ReturnToLatestRevision() {
    const Kit latest = FindKit(m_latestRevisionID);
    latest ? OpenCSPanelOnKit(latest) : CloseClubShop(false);
}

}  // namespace ostrel
