// Opening a design of the side menu in the 3D configurator.
#include "configurator3d/core/custom_configurator_manager.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "savedata/services.h"

namespace ostrel {

void SideMenuManager::OnEditSetupButtonPressed() {
    const Custom custom = Selected<SavedataCustom>();
    if (!custom) return;
    const Action open = [this, custom] {
        CustomConfiguratorManager::Self()->CompileExistingCustom(custom, [this](bool) { ShowHide(false); });
    };
    custom->IsOutdated([custom, open](bool isOutdated) {
        if (!isOutdated) return open();
        const bool canBeOpened = custom->GetOutdatedHandler()->IsOutdatedForMaxLogosOnly();
        ModalManager::Self()->ShowModal(
            TextOf("OUTDATED"),
            TextOf(canBeOpened ? "OUTDATED_REQUIRES_MANUAL_FIX" : "CUSTOM_OUTDATED_FIX_NOT_POSSIBLE"),
            TextOf("CONTINUE"), canBeOpened ? open : Action());
    });
}

}  // namespace ostrel
