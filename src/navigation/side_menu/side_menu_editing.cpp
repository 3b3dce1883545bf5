// Opening a design of the side menu in the 3D configurator.
#include "configurator3d/core/design_openings.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "savedata/services.h"

namespace ostrel {

void SideMenuManager::OnEditSetupButtonPressed() {
    if (const Custom custom = Selected<SavedataCustom>()) OpenDesign(custom, [this] { ShowHide(false); });
}

}  // namespace ostrel
