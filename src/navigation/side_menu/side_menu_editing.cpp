// Opening a design of the side menu in the 3D configurator.
#include "configurator3d/core/custom_configurator_manager.h"
#include "foundation/dialogs/dialogs.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "savedata/services.h"

namespace ostrel {

void SideMenuManager::OnEditSetupButtonPressed() {
    const Custom custom = Selected<SavedataCustom>();
    if (!custom) return;
    const Action open = [this, custom] {
        CustomConfiguratorManager::Self()->CompileExistingCustom(
            custom, engine::Guard(this, [this](bool) { ShowHide(false); }));
    };
    const auto onChecked = [this, custom, open](bool isOutdated) {
        if (!isOutdated) return open();
        const bool canBeOpened = custom->GetOutdatedHandler()->IsOutdatedForMaxLogosOnly();
        Tell(this, "OUTDATED", canBeOpened ? "OUTDATED_REQUIRES_MANUAL_FIX" : "CUSTOM_OUTDATED_FIX_NOT_POSSIBLE",
             canBeOpened ? open : Action());
    };
    custom->IsOutdated(engine::Guard(this, onChecked));
}

}  // namespace ostrel
