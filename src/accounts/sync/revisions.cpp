#include "accounts/sync/revisions.h"

#include <algorithm>

#include "central/manager/gameplay_manager.h"

namespace ostrel {
namespace {

using Status = Enums::CloudSyncStatus;

std::string ParentIDOf(const ICloudSave& save) {
    const auto* kit = dynamic_cast<const SavedataKit*>(&save);
    if (kit) return kit->IsRevision() ? kit->RevisionData->ParentID : std::string();
    const auto* bundle = dynamic_cast<const SavedataCustomBundle*>(&save);
    return bundle && bundle->IsRevision() ? bundle->RevisionData->ParentID : std::string();
}

std::vector<std::shared_ptr<ICloudSave>> RevisionsOf(const ICloudSave& parent) {
    auto saves = GameplayManager::Self()->CurrentSavedata().GetAllSaves();
    std::erase_if(saves, [&](const auto& save) { return ParentIDOf(*save) != parent.GetID(); });
    return saves;
}

// Whoever withdraws an approved revision goes on with that one. Until a deletion has arrived, it may be given up.
bool HasReplacedParent(const std::shared_ptr<ICloudSave>& revision) {
    if (revision->GetWorkflowStatus() == WorkflowStatus::DELETED)
        return revision->GetCloudSyncStatus() == Status::EditedLocally;
    const auto history = revision->GetMessageHistory();
    return IsMade(*revision) || (history && std::ranges::any_of(history->MessageList, [&](const auto& message) {
                                     return IsMadeAt(*revision, WorkflowStatus(message->WFSChangeInfo.To));
                                 }));
}

}  // namespace

bool IsArchivingUnsent(const ICloudSave& save) {
    return save.GetWorkflowStatus() == WorkflowStatus::ARCHIVED && save.GetCloudSyncStatus() == Status::EditedLocally;
}

bool IsMadeAt(const ICloudSave& save, WorkflowStatus status) {
    // On the way to its end, a save's status only rises.
    const auto* kit = dynamic_cast<const SavedataKit*>(&save);
    const bool isForSale = kit && kit->CSPatchWorkflow != Enums::CSPatchWorkflow::FORNITURA;
    return status >= (isForSale ? WorkflowStatus::PUBLISHED : WorkflowStatus::LAB_APPROVED);
}

bool IsMade(const ICloudSave& save) {
    return IsMadeAt(save, save.GetWorkflowStatus());
}

std::shared_ptr<ICloudSave> FindParent(const ICloudSave& revision) {
    return GameplayManager::Self()->CurrentSavedata().GetSaveByID(ParentIDOf(revision), revision.GetCloudSaveType());
}

bool BringBackArchived(const std::shared_ptr<ICloudSave>& parent) {
    if (!parent || parent->GetWorkflowStatus() != WorkflowStatus::ARCHIVED || !parent->GetMessageHistory())
        return false;
    // Others may have written after it, on a device that did not know of it.
    const auto& thread = parent->GetMessageHistory()->MessageList;
    const auto archiving = std::find_if(thread.rbegin(), thread.rend(), [](const auto& message) {
        return message->WFSChangeInfo.To == int(WorkflowStatus::ARCHIVED);
    });
    if (archiving == thread.rend()) return false;
    const auto status = WorkflowStatus((*archiving)->WFSChangeInfo.From);
    IWorkflow::Find()->ChangeWorkflowStatus(parent, status, {}, {}, {}, false, true);
    return true;
}

void BringBackArchivedInVain(const std::shared_ptr<ICloudSave>& parent) {
    if (!parent || !IsArchivingUnsent(*parent)) return;
    const auto revisions = RevisionsOf(*parent);  // a device of the laboratory keeps none that has moved on
    if (!revisions.empty() && std::ranges::none_of(revisions, HasReplacedParent)) BringBackArchived(parent);
}

bool IsBroughtBack(const ICloudSave& parent) {
    const auto history = parent.GetMessageHistory();
    return history && !history->MessageList.empty() &&
           history->MessageList.back()->WFSChangeInfo.From == int(WorkflowStatus::ARCHIVED);
}

bool HasOnlyDeletedRevisions(const ICloudSave& parent) {
    const auto revisions = RevisionsOf(parent);
    return !revisions.empty() && std::ranges::all_of(revisions, [](const auto& revision) {
        return revision->GetWorkflowStatus() == WorkflowStatus::DELETED &&
               revision->GetCloudSyncStatus() != Status::EditedLocally;
    });
}

std::shared_ptr<ICloudSave> FindUnsentRevision(const ICloudSave& archived) {
    if (!IsArchivingUnsent(archived)) return nullptr;
    const auto revisions = RevisionsOf(archived);
    const auto found = std::ranges::find(revisions, Status::EditedLocally, &ICloudSave::GetCloudSyncStatus);
    return found == revisions.end() ? nullptr : *found;
}

}  // namespace ostrel
