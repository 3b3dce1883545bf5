#include "configurator3d/ui/group_color_button_behaviour.h"

#include "refdata/colors/color_manager.h"

namespace ostrel {

void CustomConfiguratorUI_GroupColorButtonBehaviour::Compile(const std::string& colorID, bool differentColors,
                                                             std::function<void()> onClick) {
    static const ColorData kNone{.color = engine::kWhite};
    colorImage->Compile(differentColors ? kNone : ColorManager::Self()->GetCustomColorByID(colorID),
                        ColorButtonBehaviour::kSameID,
                        [onClick = std::move(onClick)](ColorButtonBehaviour&) { onClick(); });
    emptyIcon->SetActive(differentColors);
}

void CustomConfiguratorUI_GroupColorButtonBehaviour::SetSelected(bool selected) {
    using enum ColorButtonBehaviour::ButtonState;
    colorImage->ChangeButtonState(selected ? SELECTED : UNSELECTED);
}

}  // namespace ostrel
