#include "clubshop/screen/stored_kits.h"

#include "accounts/workflow/workflow_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/is_stored.h"
#include "central/manager/store_edit.h"
#include "clubshop/rules/rights.h"
#include "clubshop/rules/workflow_kinds.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "review/review_entry.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

namespace {

bool TryToMove(const std::shared_ptr<SavedataKit>& kit, WorkflowStatus target) {
    bool hasMoved = false;
    if (IsStored(kit)) WorkflowManager::Self()->ChangeWorkflowStatus(kit, target, [&] { hasMoved = true; });
    if (hasMoved) StoreKit(kit);
    return hasMoved;
}

void ArchiveRevisionParent(const SavedataKit& kit) {
    if (!ReplacesParent(kit)) return;
    const auto parent = FindRevisionParent(kit);
    if (!parent) return engine::Log("The parent of " + kit.ID + " is not on this device: it is not archived here");
    if (parent->WFStatus != WorkflowStatus::ARCHIVED && !TryToMove(parent, WorkflowStatus::ARCHIVED))
        engine::LogError("ERROR SETTING PARENT BROCHURE TO ARCHIVED");
}

// Nobody else waits for a kit that its shop reviews itself.
bool IsOwnReview(const SavedataKit& kit, WorkflowStatus from, WorkflowStatus to) {
    const auto isInside = [](WorkflowStatus status) {
        return status == WorkflowStatus::DEFAULT || status == WorkflowStatus::REVIEW;
    };
    return !GoesThroughLaboratory(kit.CSPatchWorkflow) && isInside(from) && isInside(to);
}

bool TellRefusal() {
    Tell("OSTREL_CUSTOM", "ERROR_INTERNAL_GENERIC");
    return false;
}

}  // namespace

std::shared_ptr<SavedataKit> FindKit(const std::string& id) {
    return GameplayManager::Self()->CurrentSavedata().GetKitByID(id);
}

std::shared_ptr<SavedataTeam> FindTeamOf(const SavedataKit& kit) {
    return GameplayManager::Self()->CurrentSavedata().GetTeamByKitID(kit.ID);
}

std::shared_ptr<SavedataKit> FindRevisionParent(const SavedataKit& kit) {
    return kit.IsRevision() ? FindKit(kit.RevisionData->ParentID) : nullptr;
}

bool IsRevisionParentOnlyInCloud(const SavedataKit& kit) {
    return kit.IsRevision() && !FindRevisionParent(kit) &&
           GameplayManager::Self()->CurrentSavedata().GetKitPreviewByID(kit.RevisionData->ParentID);
}

bool ReplacesParent(const SavedataKit& kit) {
    const auto parent = FindRevisionParent(kit);
    return kit.IsRevision() && !(parent && ClubShopRights::WasTakenBack(*parent, kit));
}

bool StoreKit(const std::shared_ptr<SavedataKit>& kit) {
    return IsStored(kit) && StoreEdit(kit);
}

bool MayMove(const SavedataKit& kit, WorkflowStatus target) {
    return WorkflowManager::Self()->CanModifyCSWFStatus(kit, target) || TellRefusal();
}

bool MoveKit(const std::shared_ptr<SavedataKit>& kit, const KitStep& step) {
    const WorkflowStatus before = kit->WFStatus;
    if (!TryToMove(kit, step.target)) return TellRefusal();
    if (step.archivesParent) ArchiveRevisionParent(*kit);
    ForgetFailuresOf(kit);
    if (!step.closesReview && !IsOwnReview(*kit, before, step.target)) SendNewStatus(kit);
    return true;
}

bool RefuseIfCatalogueIsMissing() {
    if (AssetBundleManager::Self()->ABManifestManager().All2DProductsBundlesDownloaded()) return false;
    Tell(nullptr, "OSTREL_CUSTOM", "NEED_DOWNLOAD_BUNDLES", {}, "CONFIRM");
    return true;
}

}  // namespace ostrel
