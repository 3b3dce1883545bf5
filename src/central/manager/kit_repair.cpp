#include "central/manager/kit_repair.h"

#include "central/manager/fixable_save_manager.h"
#include "central/manager/gameplay_manager.h"
#include "foundation/dialogs/modal_manager.h"
#include "savedata/kit/outdated_kit.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {

void FixOutdatedKit(std::shared_ptr<SavedataKit> kit, std::function<void()> onSuccess, std::function<void()> onFail) {
    if (auto* dialogs = ModalManager::Self()) dialogs->ShowLoadingPanel("FIXING_KIT_MODAL_TITLE", engine::kWhite);
    Delayer::Frames(GameplayManager::Self(), 1, [kit, onSuccess, onFail] {
        CheckOutdatedKit(*kit);  // the cloud may have brought a newer state since the last check
        const KitRepair repair = RepairOutdatedKit(*kit);
        const bool needsScreenshots = repair.isComplete && !repair.needScreenshots.empty();
        if (needsScreenshots)
            for (const auto& uniform : repair.needScreenshots)
                FixableSaveManager::Self()->FixUniformMissingScreenshots({uniform, kit}, {});
        if (needsScreenshots || repair.hasResetPatches)
            GameplayManager::Self()->UpdateKitSavedata(kit, true, Enums::CloudSyncStatus::EditedLocally, false);

        if (auto* dialogs = ModalManager::Self()) dialogs->HideLoadingPanel();
        if (const auto& answer = repair.isComplete ? onSuccess : onFail) answer();
    });
}

}  // namespace ostrel
