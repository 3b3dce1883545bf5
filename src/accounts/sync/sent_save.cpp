#include "accounts/sync/sent_save.h"

#include "accounts/sync/cloud_sync_operation.h"
#include "engine/core/files/digest.h"
#include "engine/core/records/record.h"
#include "savedata/savedata_team.h"

namespace ostrel {

std::shared_ptr<ICloudSave> CopyForStore(const std::shared_ptr<ICloudSave>& save, const std::string& shopID) {
    std::shared_ptr<SavedataBase> copy;
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save)) {
        const auto sent = engine::json::CopyShared(*kit);
        for (const auto& uniform : sent->GetAllUniforms())
            for (const auto& area : uniform->areas)
                if (area->patchProcessingData) area->patchProcessingData->ResetPatchInfo();
        sent->SetCSPatchWorkflow(Enums::CSPatchWorkflow::NONE);
        sent->SetFreeCustomizationLabEnabled(false);
        sent->RevisionData = nullptr;
        copy = sent;
    } else if (const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save)) {
        const auto sent = engine::json::CopyShared(*bundle);
        sent->RevisionData = nullptr;
        copy = sent;
    } else {
        return nullptr;
    }
    copy->ClearAllAttachmentsData();
    copy->MessageHistory = std::make_shared<SaveMessageHistory>();
    copy->UpdateRelatedFileInfos(false);
    copy->SetID(engine::NewGuid());
    copy->SetWorkflowStatus(WorkflowStatus::INBOX);
    if (const auto form = copy->GetSTSInfo()) form->targetStoreID = shopID;
    copy->FingerPrint = ContentOf(copy);
    return copy;
}

}  // namespace ostrel
