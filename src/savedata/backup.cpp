#include "savedata/backup.h"

#include "engine/core/files/digest.h"
#include "engine/core/records/record.h"

namespace ostrel {

std::shared_ptr<SavedataKit> BackupOf(const SavedataKit& kit) {
    const auto backup = engine::json::CopyShared(kit);
    backup->ID = engine::NewGuid();
    backup->kitName = kit.GetName(false) + " - backup";
    backup->WFStatus = WorkflowStatus::DEFAULT;
    backup->RevisionData = nullptr;
    backup->FromInbox = false;
    return backup;
}

std::shared_ptr<SavedataCustomBundle> BackupOf(const SavedataCustomBundle& bundle) {
    const auto backup = bundle.CreateNewBundleDuplicate();
    backup->Name = bundle.GetName(true) + " - backup";
    backup->Attachments = engine::json::CopyShared(bundle)->Attachments;
    return backup;
}

}  // namespace ostrel
