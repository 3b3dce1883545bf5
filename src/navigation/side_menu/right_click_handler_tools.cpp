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
    std::function<void(SideMenuExtentionManager&)> open;
    if (const auto* team = dynamic_cast<TeamButtonBehaviour*>(entry))
        open = [save = team->MyTeam()](auto& panel) { panel.OpenTeam(save); };
    if (const auto* kit = dynamic_cast<KitTemplateButtonBehaviour*>(entry))
        open = [save = kit->Kit()](auto& panel) { panel.OpenCatalog(save); };
    if (const auto* other = dynamic_cast<SideMenuCustomOrCustomBundleButtonBehaviour*>(entry)) {
        if (other->Custom())
            open = [save = other->Custom()](auto& panel) { panel.OpenCustom(save); };
        else
            open = [save = other->CustomBundle()](auto& panel) { panel.OpenCustomBundle(save); };
    }
    if (!open) return;
    // The click that follows chooses the entry, and may replace all of them.
    constexpr float kAfterClick = 0.01f;
    GetWorld().GetTweens().Delay(kAfterClick, [open] {
        if (auto* panel = SideMenuExtentionManager::Self()) open(*panel);
    });
}

}  // namespace ostrel
