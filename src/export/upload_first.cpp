#include "export/upload_first.h"

#include "accounts/sync/cloud_sync_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/opening.h"
#include "engine/core/awaited.h"
#include "foundation/dialogs/dialogs.h"

namespace ostrel {

namespace {

engine::Routine UploadAndGoOn(std::shared_ptr<ICloudSave> save, std::function<void()> then) {
    Opening::ShowLoading("SYNCING");
    const engine::Awaited<bool> isUploaded;
    CloudSyncManager::Self()->ForceCloudSyncSave(save, isUploaded.Receiver());
    if (co_await isUploaded)
        then();
    else
        Tell("NEW_REVISION_SYNC_ERROR_MODAL_TITLE", std::string());
}

}  // namespace

void UploadThen(const engine::Owner& owner, const std::shared_ptr<ICloudSave>& save, std::function<void()> then) {
    // No opening of this save: the screen that asks holds it already.
    Opening::Begin({}, UploadAndGoOn(save, engine::Guard(owner, std::move(then))));
}

void UploadFirst(engine::Owner owner, const std::shared_ptr<SavedataBase>& save, const char* questionKey,
                 std::function<void()> then) {
    const auto upload = [owner, save, then = std::move(then)] {
        if (GameplayManager::Self()->attachmentsManager.StoreSave(save)) return UploadThen(owner, save, then);
        Tell("NEW_REVISION_SYNC_ERROR_MODAL_TITLE", std::string());
    };
    Ask(owner, {"MODAL_WARINING_TITLE", questionKey, "CONFIRM", "CANCEL"}, upload);
}

}  // namespace ostrel
