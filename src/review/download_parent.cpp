#include "review/download_parent.h"

#include "accounts/sync/cloud_sync_manager.h"
#include "central/manager/opening.h"
#include "engine/core/awaited.h"
#include "foundation/dialogs/dialogs.h"

namespace ostrel {

engine::Routine DownloadParent(std::string parentID, std::string teamID, Enums::CloudSaveType type, bool* isHere) {
    Opening::ShowLoading("DOWNLOADING_PARENT_REVISION");
    const engine::Awaited<bool> hasArrived;
    if (!teamID.empty())
        CloudSyncManager::Self()->DownloadSingleSaveData(parentID, teamID, type, hasArrived.Receiver(true),
                                                         hasArrived.Receiver(false));
    *isHere = co_await hasArrived;
    if (*isHere) co_return co_await engine::Seconds(1.5);
    if (type == Enums::CloudSaveType::KIT)
        Tell("CS_REVISION_PARENT_DOWNLOAD_FAIL", "CS_REVISION_PARENT_DOWNLOAD_FAIL_CONTENT");
    else
        Tell("CF_REVISION_PARENT_DOWNLOAD_FAIL", "CF_REVISION_PARENT_DOWNLOAD_FAIL_CONTENT");
}

}  // namespace ostrel
