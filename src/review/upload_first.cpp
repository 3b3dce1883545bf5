#include "review/upload_first.h"

#include "accounts/sync/cloud_sync_manager.h"
#include "central/manager/gameplay_manager.h"
#include "engine/core/awaited.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/screens/opening.h"

namespace ostrel {

namespace {

engine::Routine UploadAndGoOn(std::shared_ptr<SavedataBase> save, std::function<void()> then) {
    Opening::ShowLoading("SYNCING");
    const engine::Awaited<bool> isUploaded;
    if (GameplayManager::Self()->attachmentsManager.StoreSave(save))
        CloudSyncManager::Self()->ForceCloudSyncSave(save, isUploaded.Receiver());
    co_await isUploaded.Arrival();
    *isUploaded ? then() : Tell("NEW_REVISION_SYNC_ERROR_MODAL_TITLE", std::string());
}

}  // namespace

void UploadFirst(engine::Owner owner, const std::shared_ptr<SavedataBase>& save, const char* questionKey,
                 std::function<void()> then) {
    const auto upload = [save, goOn = engine::Guard(owner, std::move(then))] {
        Opening::Begin(save->ID, UploadAndGoOn(save, goOn));
    };
    Ask(owner, {"MODAL_WARINING_TITLE", questionKey, "CONFIRM", "CANCEL"}, upload);
}

}  // namespace ostrel
