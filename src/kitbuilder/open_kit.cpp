#include "kitbuilder/open_kit.h"

#include "accounts/users/user_menu_behaviour.h"
#include "central/manager/is_stored.h"
#include "central/manager/kit_builder.h"
#include "central/manager/kit_repair.h"
#include "central/manager/services.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

engine::Routine MakeWayInKitBuilder(std::shared_ptr<SavedataKit> kit, bool* isFree) {
    bool isWanted = false;
    co_await AskToRepairKit(kit, &isWanted);
    if (!isWanted) co_return;
    bool hasLeft = false;
    co_await LeaveKitBuilder(&hasLeft);
    *isFree = hasLeft && IsStored(kit);
}

engine::Routine OpenInKitBuilder(std::shared_ptr<SavedataKit> kit, bool* isShown) {
    co_await RepairKit(kit);
    if (!IsStored(kit)) co_return;
    IKitBuilder& builder = *IKitBuilder::Find();
    *isShown = builder.CompileKitBuilderWithSavedata(kit);
    if (!*isShown) {
        engine::LogError("ERRORE CARICAMENTO KIT");
        co_return Tell("LOADING", "LOADING_ERROR");
    }
    if (auto* menu = ISideMenu::Find()) menu->Hide();
    if (auto* user = UserMenuBehaviour::Self()) user->CloseUserPanel();
    builder.ShowKitBuilder(false, {});
}

}  // namespace ostrel
