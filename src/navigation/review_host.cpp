#include "navigation/review_host.h"

#include "central/manager/gameplay_manager.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "navigation/start/main_menu_behaviour.h"
#include "navigation/ui_manager.h"

namespace ostrel {

void ReviewHost::ShowModeSelection() {
    constexpr auto kModeSelection = MainMenuBehaviour::MenuPanels::MODESELECTION;
    MainMenuBehaviour& menu = *UIManager::Self()->MainMenu;
    if (menu.GetCurrentPanel() != kModeSelection) menu.NavigateToPanel(kModeSelection);
    menu.SetPrevPanel(kModeSelection);
}

void ReviewHost::ToggleSideMenu() {
    SideMenuManager::Self()->ToggleSideMenu();
}

void ReviewHost::HideSideMenu() {
    SideMenuManager::Self()->ShowHide(false, true);
}

void ReviewHost::CompileSelectedTeamContentPanel() {
    SideMenuManager& menu = *SideMenuManager::Self();
    if (menu.GetCurrentTab() == SideMenuManager::Tab::TEAMCONTENT) menu.CompileSelectedTeamContentPanel();
}

void ReviewHost::ShowInSideMenu(const std::shared_ptr<ICloudSave>& save) {
    const auto team = GameplayManager::Self()->CurrentSavedata().GetTeamBySaveID(save->GetID());
    if (!team) return;
    SideMenuManager& menu = *SideMenuManager::Self();
    if (!menu.IsShowing()) menu.ToggleSideMenu();
    menu.SelectTeam(team);
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save)) menu.SelectKit(kit);
    if (const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save)) menu.SelectCustomBundle(bundle);
}

void ReviewHost::LeaveDeletedSave(const std::shared_ptr<ICloudSave>& save) {
    SideMenuManager& menu = *SideMenuManager::Self();
    const auto& shown = menu.GetCurrentSelectedBundle();
    if (menu.GetCurrentTab() == SideMenuManager::Tab::CUSTOMBUNDLE_CONTENT && shown && shown->ID == save->GetID())
        return menu.OnBackBundleButtonPressed();
    if (menu.Selected<SavedataKit>() == save) menu.SelectKit(nullptr);
    CompileSelectedTeamContentPanel();
}

}  // namespace ostrel
