// Opening a design of the side menu in the 3D configurator.
#include "central/outdated/outdated_notice.h"
#include "configurator3d/core/custom_configurator_manager.h"
#include "foundation/dialogs/dialogs.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "savedata/services.h"

namespace ostrel {

void SideMenuManager::OnEditSetupButtonPressed() {
    const Custom custom = Selected<SavedataCustom>();
    if (!custom) return;
    OpenWhenUpToDate(m_opening.Begin(), custom, [this](const Custom& checked) {
        CustomConfiguratorManager::Self()->CompileExistingCustom(
            checked, engine::Guard(this, [this](bool) { ShowHide(false); }));
    });
}

}  // namespace ostrel
