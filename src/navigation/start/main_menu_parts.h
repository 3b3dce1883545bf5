#pragma once
// Inside of this folder: what the start screen is made of, as data/ui/MainMenu.xml names it.
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/group.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "navigation/start/main_menu_behaviour.h"
#include "navigation/start/mode_selection_button_behaviour.h"

namespace ostrel {

struct MainMenuBehaviour::Parts {
    engine::Ref<engine::Group> HeroLogo, TextLogo, SportImage, versionGroup;
    engine::Ref<UI_Text> versionLabel, SportName;
    engine::Ref<engine::Badge> notificationsNumber;
    engine::Ref<UI_ButtonBase> guide, notifications, settings, BackButton;
    engine::Ref<engine::Group> backGroup, arrowFadeGroup, rightArrow, leftArrow;
    engine::Ref<UI_ButtonBase> scrollRight, scrollLeft;
    std::vector<engine::Ref<engine::Group>> panel;  // by MenuPanels
    engine::Ref<engine::ScrollView> sportsScroll, productsScroll;
    std::shared_ptr<const engine::Template> sportTile, productSection, productTile;
    engine::Ref<engine::Object> tools;       // in the row of the user's button
    engine::Ref<engine::Object> userButton;  // of another panel

    engine::Object& SportsContainer() const { return sportsScroll->Content(); }
    engine::Object& ProductsContainer() const { return productsScroll->Content(); }
    engine::Group* Panel(MenuPanels which) const {
        const auto index = static_cast<size_t>(static_cast<int>(which));
        return which == MenuPanels::NONE || index >= panel.size() ? nullptr : panel[index].Get();
    }
};

}  // namespace ostrel
