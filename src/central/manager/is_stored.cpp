#include "central/manager/is_stored.h"

#include "central/manager/gameplay_manager.h"

namespace ostrel {

bool IsStored(const std::shared_ptr<ICloudSave>& save) {
    if (!save || save->GetWorkflowStatus() == WorkflowStatus::DELETED) return false;
    const OstrelSavedata& saves = GameplayManager::Self()->CurrentSavedata();
    return saves.GetSaveByID(save->GetID(), save->GetCloudSaveType()) == save;
}

bool IsStored(const std::shared_ptr<SavedataCustom>& design) {
    return design && IsStored(design->GetBundle());
}

}  // namespace ostrel
