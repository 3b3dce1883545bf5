#include "navigation/kit_builder_host.h"

#include "navigation/side_menu/side_menu_manager.h"
#include "navigation/start/main_menu_behaviour.h"
#include "navigation/ui_manager.h"

namespace ostrel {

void KitBuilderHost::NavigateToKitBuilder(bool immediate, Action onComplete) {
    UIManager::Self()->MainMenu->NavigateToPanel(MainMenuBehaviour::MenuPanels::KITBUILDER, immediate,
                                                 std::move(onComplete));
}

void KitBuilderHost::NavigateToModeSelection() {
    UIManager::Self()->MainMenu->NavigateToPanel(MainMenuBehaviour::MenuPanels::MODESELECTION);
    SideMenuManager& menu = *SideMenuManager::Self();
    const bool showsKits = menu.IsShowing() && menu.GetCurrentTab() == SideMenuManager::Tab::TEAMCONTENT;
    if (showsKits) menu.UpdateSelectedTeamContentPanel();  // the kit that was open can be edited again
}

void KitBuilderHost::GoToConfigurator2D(std::shared_ptr<SavedataUniform> uniform, Action onClose) {
    UIManager::Self()->MainMenu->GoToConfigurator2D(std::move(uniform), std::move(onClose));
}

void KitBuilderHost::OpenSideMenuToSaveKit() {
    SideMenuManager& menu = *SideMenuManager::Self();
    menu.ToggleSideMenu();
    if (menu.GetCurrentTab() == SideMenuManager::Tab::CUSTOMBUNDLE_CONTENT) menu.OnBackBundleButtonPressed();
}

void KitBuilderHost::OpenSideMenuToChooseCustom() {
    SideMenuManager::Self()->ToggleSideMenu();
    SideMenuManager::Self()->EnableSelectionModeForAddToKit(true);
}

}  // namespace ostrel
