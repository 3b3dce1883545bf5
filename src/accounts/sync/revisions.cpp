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

}  // namespace

bool IsArchivingUnsent(const ICloudSave& save) {
    return save.GetWorkflowStatus() == WorkflowStatus::ARCHIVED && save.GetCloudSyncStatus() == Status::EditedLocally;
}

bool HasReplacedParent(const ICloudSave& revision) {
    // On the way to its end, a save's status only rises.
    const auto* kit = dynamic_cast<const SavedataKit*>(&revision);
    const bool isForSale = kit && kit->CSPatchWorkflow != Enums::CSPatchWorkflow::FORNITURA;
    return revision.GetWorkflowStatus() >= (isForSale ? WorkflowStatus::PUBLISHED : WorkflowStatus::LAB_APPROVED);
}

std::shared_ptr<ICloudSave> FindParent(const ICloudSave& revision) {
    return GameplayManager::Self()->CurrentSavedata().GetSaveByID(ParentIDOf(revision), revision.GetCloudSaveType());
}

std::shared_ptr<ICloudSave> BringBackParent(const ICloudSave& revision) {
    const auto parent = FindParent(revision);
    const auto history = parent ? parent->GetMessageHistory() : nullptr;
    if (!history || history->MessageList.empty() || parent->GetWorkflowStatus() != WorkflowStatus::ARCHIVED)
        return nullptr;
    const WFStatusChangeInfo archiving = history->MessageList.back()->WFSChangeInfo;
    if (archiving.To != int(WorkflowStatus::ARCHIVED)) return nullptr;
    IWorkflow::Find()->ChangeWorkflowStatus(parent, WorkflowStatus(archiving.From), {}, {}, {}, false, true);
    return parent;
}

bool IsBroughtBack(const ICloudSave& parent) {
    const auto history = parent.GetMessageHistory();
    return history && !history->MessageList.empty() &&
           history->MessageList.back()->WFSChangeInfo.From == int(WorkflowStatus::ARCHIVED);
}

std::shared_ptr<ICloudSave> FindUnsentRevision(const ICloudSave& archived) {
    if (!IsArchivingUnsent(archived)) return nullptr;
    const auto saves = GameplayManager::Self()->CurrentSavedata().GetAllSaves();
    const auto found = std::ranges::find_if(saves, [&](const auto& save) {
        return save->GetCloudSyncStatus() == Status::EditedLocally && ParentIDOf(*save) == archived.GetID();
    });
    return found == saves.end() ? nullptr : *found;
}

}  // namespace ostrel
