#include "navigation/side_menu/right_click_handler_tools.h"

#include "navigation/side_menu/developer_tools.h"
#include "navigation/side_menu/kit_template_button_behaviour.h"
#include "navigation/side_menu/side_menu_custom_or_custom_bundle_button_behaviour.h"
#include "navigation/side_menu/side_menu_extention_manager.h"
#include "navigation/side_menu/team_button_behaviour.h"

namespace ostrel {

void RightClickHandlerTools::OnPointerUp(engine::PointerEvent& event) {
    if (event.button != engine::PointerButton::Right || !event.isEligibleForClick) return;
    auto* entry = GetObject().GetInParents<SideMenuTemplateButtonBehaviour>();
    if (auto* tools = IDeveloperTools::Find(); tools && !entry) return tools->OpenPresetsPanelOnRightClick();
    auto* panel = SideMenuExtentionManager::Self();
    if (!panel) return;
    if (const auto* team = dynamic_cast<TeamButtonBehaviour*>(entry)) panel->OpenTeam(team->MyTeam());
    if (const auto* kit = dynamic_cast<KitTemplateButtonBehaviour*>(entry)) panel->OpenCatalog(kit->Kit());
    if (const auto* other = dynamic_cast<SideMenuCustomOrCustomBundleButtonBehaviour*>(entry)) {
        if (other->Custom())
            panel->OpenCustom(other->Custom());
        else
            panel->OpenCustomBundle(other->CustomBundle());
    }
    panel->PlaceLevelWith(GetObject().GetRect());
}

}  // namespace ostrel
