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
    // The kit that was open can be edited again, and bundles can be pressed: once the kit builder has faded away.
    const auto refresh = [] {
        SideMenuManager& menu = *SideMenuManager::Self();
        if (menu.IsShowing()) menu.RefreshContent();
    };
    UIManager::Self()->MainMenu->NavigateToPanel(MainMenuBehaviour::MenuPanels::MODESELECTION, false, refresh);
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
