/*
 * Turns a kit or custom bundle into a separate inbox copy addressed to one shop, stripped of
 * identity and of what the shop decides.
 */
#include "accounts/sync/sent_save.h"

#include "accounts/sync/cloud_sync_operation.h"
#include "engine/core/files/digest.h"
#include "engine/core/records/record.h"
#include "savedata/savedata_team.h"

namespace ostrel {
namespace {

// Takes the concrete type, so CopyShared is instantiated for it rather than for the base that is
// returned.
template <class SaveRecord>
std::shared_ptr<SavedataBase> DesignOf(const SaveRecord& save) {
    const auto copy = engine::json::CopyShared(save);
    Forget(*copy, kLeftToShop);
    Forget(*copy, {Concern::Identity});
    return copy;
}

}  // namespace

std::shared_ptr<ICloudSave> CopyForStore(const std::shared_ptr<ICloudSave>& save, const std::string& shopID) {
    std::shared_ptr<SavedataBase> copy;
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save)) copy = DesignOf(*kit);
    if (const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save)) copy = DesignOf(*bundle);
    // A null save fails both casts as well, so it also ends here.
    if (!copy) return nullptr;
    copy->SetID(engine::NewGuid());
    copy->SetCreationDate(true);
    copy->SetModificationDate();
    copy->UpdateRelatedFileInfos(false);
    copy->SetWorkflowStatus(WorkflowStatus::INBOX);
    if (const auto form = copy->GetSTSInfo()) form->targetStoreID = shopID;
    // Comes last because it is computed from the copy's state at this point; later edits would not
    // be reflected in it.
    copy->FingerPrint = ContentOf(copy);
    return copy;
}

}  // namespace ostrel
