#include "navigation/side_menu/saves_menu.h"

#include "navigation/services.h"
#include "navigation/side_menu/side_menu_manager.h"

namespace ostrel {

void SavesMenu::ToggleSideMenu() {
    if (auto* menu = SideMenuManager::Self()) menu->ToggleSideMenu();
}

// There is no custom flow yet.
bool SavesMenu::CanBeOpenedInCustomFlow(const std::shared_ptr<SavedataCustomBundle>&) {
    return false;
}
void SavesMenu::OnCustomFlowButtonPressed(const std::shared_ptr<SavedataCustomBundle>&) {
    ShowNotAvailableYet();
}

}  // namespace ostrel
