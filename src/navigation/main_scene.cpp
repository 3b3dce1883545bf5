#include "navigation/main_scene.h"

#include "accounts/users/user_menu_behaviour.h"
#include "clubshop/screen/club_shop_panels.h"
#include "configurator2d/configurator_2d_panels.h"
#include "configurator3d/core/configurator_stage.h"
#include "configurator3d/ui/ar/ar_setup.h"
#include "configurator3d/ui/custom_product_button_behaviour.h"
#include "customflow/screen/custom_flow_panels.h"
#include "engine/ui/focus_links.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "export/export_panels.h"
#include "foundation/screens/screen.h"
#include "kitbuilder/kit_builder_panels.h"
#include "logos/browser/logo_browser_manager.h"
#include "navigation/kit_builder_host.h"
#include "navigation/review_host.h"
#include "navigation/settings_host.h"
#include "navigation/side_menu/right_click_handler_tools.h"
#include "navigation/side_menu/side_menu_extention_manager.h"
#include "navigation/side_menu/side_menu_parts.h"
#include "navigation/start/main_menu_behaviour.h"
#include "navigation/start/mode_selection_button_behaviour.h"
#include "navigation/start/scroll_arrow.h"
#include "navigation/start/sport_button_behaviour.h"
#include "navigation/ui_manager.h"
#include "patches/editor/patch_editor.h"
#include "review/review_panels.h"
#include "store/store_panels.h"

namespace ostrel {

void RegisterNavigationPanels() {
    RegisterReviewPanels();
    RegisterClubShopPanels();
    RegisterExportPanels();
    RegisterStorePanels();
    RegisterCustomFlowPanels();
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<MainMenuBehaviour>("MainMenuBehaviour");
    panels.AddComponent<ModeSelectionButtonBehaviour>("ModeSelectionButtonBehaviour");
    panels.AddComponent<ScrollArrow>("ScrollArrow");
    panels.AddComponent<SportButtonBehaviour>("SportButtonBehaviour");
    panels.AddComponent<CustomProductButtonBehaviour>("CustomProductButtonBehaviour");
    panels.AddComponent<SideMenuManager>("SideMenuManager");
    panels.AddComponent<SideMenuExtentionManager>("SideMenuExtentionManager");
    panels.AddComponent<TeamList>("TeamList");
    panels.AddComponent<TeamRow>("TeamRow");
    panels.AddComponent<TeamButtonBehaviour>("TeamButtonBehaviour");
    panels.AddComponent<KitTemplateButtonBehaviour>("KitTemplateButtonBehaviour");
    panels.AddComponent<SideMenuCustomOrCustomBundleButtonBehaviour>("SideMenuCustomOrCustomBundleButtonBehaviour");
    panels.AddComponent<RightClickHandlerTools>("RightClickHandlerTools");
}

void AddMainScene(engine::Interface& interface, engine::Object& scene) {
    engine::Panels& panels = engine::Panels::Self();
    // Open work is stored and closed in the opposite order: reviews before the editors below them.
    AddStoreScreens(scene);
    AddConfigurator(scene);
    auto* menu = panels.Load<MainMenuBehaviour>("MainMenu", interface.AddCanvas(scene, "Start", layers::kStart));
    auto* user = panels.Load<UserMenuBehaviour>("UserMenu", interface.AddCanvas(scene, "User", layers::kUser));
    user->GetObject().FindDeep("userBlock")->GetOrAdd<engine::FocusFollows>()->previous =
        menu->GetObject().FindDeep("settings");
    AddConfigurator2D(scene);
    AddKitBuilder(scene);
    AddClubShop(scene);
    AddCustomFlow(scene);
    panels.Load("Configurator", interface.AddCanvas(scene, "Configurator", layers::kConfigurator));
    engine::Object& side = interface.AddCanvas(scene, "Side", layers::kSideMenu);
    auto* sideMenu = panels.Load<SideMenuManager>("SideMenu", side);
    AddScreen<SideMenuExtentionManager>(scene, "SideMenuMore", layers::kSideMenu + 1);
    AddScreen<ARSetup>(scene, "ConfiguratorAR", layers::kFilm);
    AddPatchEditor(scene);
    AddExports(scene);
    AddScreen<LogoBrowserManager>(scene, "LogoBrowser", layers::kLogoBrowser);
    engine::Object& object = *scene.AddChild("Interface");
    object.Add<SettingsHost>();
    object.Add<ReviewHost>();
    object.Add<KitBuilderHost>();
    auto* root = object.Add<UIManager>();
    root->MainMenu = menu;
    root->SideMenu = sideMenu;
    root->UserMenu = user;
}

}  // namespace ostrel
