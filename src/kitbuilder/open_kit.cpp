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

engine::Routine OpenInKitBuilder(std::shared_ptr<SavedataKit> kit, bool* isShown) {
    bool isInOrder = false;
    co_await FixOutdatedKit(kit, &isInOrder);
    if (!isInOrder) co_return;

    IKitBuilder& builder = *IKitBuilder::Find();
    if (builder.currentKit()) {
        const engine::Awaited<bool> hasQuit;
        builder.QuitKitBuilder(hasQuit.Receiver(true));
        co_await hasQuit.Arrival();
        if (!*hasQuit || !IsStored(kit)) co_return;
    }
    builder.CompileKitBuilderWithSavedata(kit, [isShown](bool isLoaded) { *isShown = isLoaded; });
    if (!*isShown) {
        engine::LogError("ERRORE CARICAMENTO KIT");
        co_return Tell("LOADING", "LOADING_ERROR");
    }
    if (auto* menu = ISideMenu::Find()) menu->Hide();
    if (auto* user = UserMenuBehaviour::Self()) user->CloseUserPanel();
    builder.ShowKitBuilder(false, {});
}

}  // namespace ostrel
