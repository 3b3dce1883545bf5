#include "review/review_entry.h"

#include "accounts/sync/cloud_sync_manager.h"
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/kit_builder.h"
#include "central/manager/kit_screenshots.h"
#include "configurator2d/configurator_2d.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "review/review_host.h"
#include "savedata/kit/outdated_kit.h"
#include "startup/content/downloader_manager.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {
namespace {

using ReviewedKit = std::shared_ptr<SavedataKit>;

OstrelSavedata& SavesOnDevice() {
    return GameplayManager::Self()->CurrentSavedata();
}

bool IsShopAtWork() {
    const auto* accounts = OstrelUserManager::Self();
    return accounts && accounts->GetOwnUserType() == OstrelUserData::UserType::Store;
}

void LeaveConfigurator2D() {
    auto* editor = IConfigurator2D::Find();
    if (editor && editor->IsOpen()) editor->ClosePanelWithoutSaving();
}

void RefuseWrongKind(const std::string& complaint) {
    Tell("INTERNAL_ERROR_MODAL_TITLE", "INTERNAL_ERROR_MODAL_TEXT");
    engine::LogError(GameplayManager::GetCurrentUTCTimeLogFormat() + " - ERROR: " + complaint);
}

// For answers of the network: without a connection the user is told.
std::function<void(bool)> IfConnected(std::function<void()> then) {
    return engine::Guard(GameplayManager::Self(), [then = std::move(then)](bool isConnected) {
        if (isConnected) return then();
        Tell("ERROR_MESSAGE_0", "CS_CONNECTION_REQUIRED");
    });
}

// The next step, with the record that is on the device by then; none after a sign-out.
std::function<void()> WithKit(const std::string& kitID, std::function<void(const ReviewedKit&)> step) {
    return engine::Guard(GameplayManager::Self(), [kitID, step = std::move(step)] {
        if (const ReviewedKit kit = SavesOnDevice().GetKitByID(kitID)) step(kit);
    });
}

// --- the parent of a shop's revision

void SynchroniseParent(const ReviewedKit& parent) {
    parent->CalculateFingerprint([] {
        if (auto* host = IReviewHost::Find()) host->CompileSelectedTeamContentPanel();
        if (auto* cloud = ISynchronisation::Find()) cloud->SyncUserSavedata();
    });
}

void ArchiveParentKit(const ReviewedKit& parent) {
    engine::Log(engine::Format("<color=orange>Parent {0} set {1} -> ARCHIVED</color>", parent->GetName(false),
                               engine::MemberName(parent->WFStatus)));
    IWorkflow::Find()->ChangeWorkflowStatus(parent, WorkflowStatus::ARCHIVED, {}, {}, "", false, false);
    SynchroniseParent(parent);
}

void DownloadParentKit(const ReviewedKit& revision) {
    const auto openAgain = WithKit(revision->ID, OpenClubShopOnKit);
    const auto onArrival = [openAgain](const auto&) {
        Delayer::Seconds(GameplayManager::Self(), 1.5f, [openAgain] {
            ModalManager::Self()->HideLoadingPanel();
            openAgain();
        });
    };
    const auto onFailure = [](const auto&) {
        Tell("CS_REVISION_PARENT_DOWNLOAD_FAIL", "CS_REVISION_PARENT_DOWNLOAD_FAIL_CONTENT");
    };
    ModalManager::Self()->ShowLoadingPanel("DOWNLOADING_PARENT_REVISION");
    CloudSyncManager::Self()->DownloadSingleSaveData(revision->RevisionData->ParentID,
                                                     SavesOnDevice().GetTeamByKitID(revision->ID)->ID,
                                                     Enums::CloudSaveType::KIT, onArrival, onFailure);
}

// Otherwise it sees to what is missing, and the user opens the kit again.
bool IsParentInOrder(const ReviewedKit& revision, IClubShopEntry& clubShop) {
    const std::string& parentID = revision->RevisionData->ParentID;
    const ReviewedKit parent = SavesOnDevice().GetKitByID(parentID);
    if (!parent && !SavesOnDevice().GetKitPreviewByID(parentID)) {
        Tell("CS_REVISION_PARENT_MISSING", "CS_REVISION_PARENT_MISSING_MESSAGE");
    } else if (!parent) {
        Ask(GameplayManager::Self(),
            {"CS_REVISION_PARENT_MISSING", "CS_REVISION_PARENT_MISSING_MESSAGE", "DOWNLOAD_CONTINUE", "CANCEL"},
            WithKit(revision->ID, DownloadParentKit));
    } else if (parent->WFStatus != WorkflowStatus::ARCHIVED &&
               clubShop.ArchiveParentCheck(*revision, revision->WFStatus)) {
        engine::Log("<color=orange>Parent was found not archived: FORCE Archive it</color>");
        Tell(GameplayManager::Self(), "CS_REVISION_PARENT_NOT_ARCHIVED", "CS_REVISION_PARENT_NOT_ARCHIVED_MESSAGE",
             WithKit(parentID, ArchiveParentKit));
    } else if (parent->Status != Enums::CloudSyncStatus::Synced) {
        Tell("CS_REVISION_PARENT_NOT_SYNCED", "CS_REVISION_PARENT_NOT_SYNCED_MESSAGE");
        SynchroniseParent(parent);
    } else {
        return true;
    }
    return false;
}

// --- the steps into the club shop, last first

void HandToClubShop(const ReviewedKit& kit) {
    CheckOutdatedKit(*kit);
    if (auto* clubShop = IClubShopEntry::Find())
        clubShop->OpenCSPanelOnKit(kit, SavesOnDevice().GetTeamByKitID(kit->ID));
}

void MakePicturesAndOpen(const ReviewedKit& kit) {
    auto* builder = IKitBuilder::Find();
    if (!builder || kit->WFStatus != WorkflowStatus::DEFAULT) return HandToClubShop(kit);
    const auto uniforms = GetUniformsPendingOrMissingScreenshots(*kit);
    if (uniforms.empty()) return HandToClubShop(kit);
    builder->GenerateUniformsScreenshots(kit, uniforms, false, true, WithKit(kit->ID, [](const ReviewedKit& done) {
                                             GameplayManager::Self()->UpdateKitSavedata(
                                                 done, true, Enums::CloudSyncStatus::EditedLocally, false);
                                             HandToClubShop(done);
                                         }));
}

void CheckContentVersion(const ReviewedKit& kit) {
    if (Connection::Self().LoadedLatestVersion) return kit->isOutdated ? HandToClubShop(kit) : MakePicturesAndOpen(kit);
    DownloaderManager::Self()->LatestVersionCheck(
        WithKit(kit->ID, MakePicturesAndOpen),
        [] { Tell("CS_NEEDLATEST_VERSION_TITLE", "CS_NEEDLATEST_VERSION_MESSAGE"); },
        [] { Tell("NETWORK_ERROR_TITLE", "NETWORK_ERROR_MESSAGE"); });
}

void CheckParentAndDate(const ReviewedKit& kit) {
    auto* clubShop = IClubShopEntry::Find();
    if (!clubShop || (kit->IsRevision() && IsShopAtWork() && !IsParentInOrder(kit, *clubShop))) return;
    clubShop->GetCurrentDate(IfConnected(WithKit(kit->ID, CheckContentVersion)));
}

}  // namespace

void OpenClubShopOnKit(const std::shared_ptr<ICloudSave>& save) {
    LeaveConfigurator2D();
    const ReviewedKit kit = std::dynamic_pointer_cast<SavedataKit>(save);
    if (!kit) return RefuseWrongKind("Trying to open ClubShop on a save different than Kit");
    CheckOutdatedKit(*kit);
    DownloaderManager::Self()->InternetConnectionAvailableCheck(IfConnected(WithKit(kit->ID, CheckParentAndDate)));
}

void OpenCustomFlowOnCustomBundle(const std::shared_ptr<ICloudSave>& save) {
    LeaveConfigurator2D();
    const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save);
    if (!bundle) return RefuseWrongKind("Trying to open CustomFlow on a save different than CustomBundle");
    if (!Connection::Self().LoadedLatestVersion)
        return Tell("CS_NEEDLATEST_VERSION_TITLE", "CF_NEEDLATEST_VERSION_MESSAGE");
    if (bundle->IsRevision() && IsShopAtWork()) {
        const std::string& parentID = bundle->RevisionData->ParentID;
        if (!SavesOnDevice().GetCustomBundleByID(parentID) && !SavesOnDevice().GetCustomBundlePreviewByID(parentID))
            return Tell("CF_REVISION_PARENT_NOT_SYNCED", "CF_REVISION_PARENT_NOT_SYNCED_MESSAGE");
    }
    DownloaderManager::Self()->InternetConnectionAvailableCheck(IfConnected([bundleID = bundle->ID] {
        auto* customFlow = ICustomFlowEntry::Find();
        const auto current = SavesOnDevice().GetCustomBundleByID(bundleID);
        if (customFlow && current) customFlow->OpenCFPanelOnCustom(current);
    }));
}

}  // namespace ostrel
