#include "patches/editor/colors/patch_swatch.h"

#include "patches/profiles/patch_color_chips.h"

namespace ostrel {

void PatchSwatch::SetData(const CFColorScrollerData& color, bool isSuggested, std::function<void()> onPressed) {
    const ColorData shown{.pantoneId = LabelOfColor(color.pantoneID), .color = color.color};
    button->Compile(shown, ColorButtonBehaviour::kSameID, [onPressed](ColorButtonBehaviour&) { onPressed(); });
    suggestedMark->SetActive(isSuggested);
}

void PatchSwatch::SelectDeselect(bool selected) {
    using State = ColorButtonBehaviour::ButtonState;
    button->ChangeButtonState(selected ? State::SELECTED : State::UNSELECTED);
}

}  // namespace ostrel
