#include "foundation/widgets/ui_input_field.h"

namespace ostrel {

UI_InputField::UI_InputField() {
    onSelected.AddPersistent(this, [this] { onSelect.Raise(); });
    onDeselected.AddPersistent(this, [this] { onDeselect.Raise(); });
    onChanged.AddPersistent(this, [this](const std::string&) { onValueChanged.Raise(); });
    onEndEdit.AddPersistent(this, [this](const std::string&) { onValueEnd.Raise(); });
}

std::string UI_InputField::GetText() const {
    constexpr std::string_view kZeroWidthSpace = "\u200B";
    std::string_view text = Text();
    while (text.starts_with(kZeroWidthSpace)) text.remove_prefix(kZeroWidthSpace.size());
    while (text.ends_with(kZeroWidthSpace)) text.remove_suffix(kZeroWidthSpace.size());
    return std::string(text);
}

}  // namespace ostrel
