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

struct MainMenuBehaviour::Parts : engine::HasParts {
    UI_PARTS(engine::Group, HeroLogo, TextLogo, SportImage, versionGroup);
    UI_PARTS(UI_Text, versionLabel, SportName);
    UI_PARTS(engine::Badge, notificationsNumber);
    UI_PARTS(UI_ButtonBase, guide, notifications, settings, BackButton);
    UI_PARTS(engine::Group, backGroup, arrowFadeGroup, rightArrow, leftArrow);
    UI_PARTS(UI_ButtonBase, scrollRight, scrollLeft);
    UI_PARTS(engine::Numbered<engine::Group>, panel);  // by MenuPanels
    UI_PARTS(engine::ScrollView, sportsScroll, productsScroll);
    UI_PARTS(engine::Template, sportTile, productSection, productTile);
    UI_PARTS(engine::Object, tools);         // in the row of the user's button
    engine::Ref<engine::Object> userButton;  // of another panel

    engine::Object& SportsContainer() const { return sportsScroll->Content(); }
    engine::Object& ProductsContainer() const { return productsScroll->Content(); }
    engine::Group* Panel(MenuPanels which) const {
        const auto index = static_cast<size_t>(static_cast<int>(which));
        return which == MenuPanels::NONE || index >= panel.size() ? nullptr : panel[index].Get();
    }
};

}  // namespace ostrel
