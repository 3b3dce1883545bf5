#pragma once
#include "engine/ui/controls/input_field.h"

namespace ostrel {

// The input field of panels: <input>.
class UI_InputField : public engine::InputField {
public:
    UI_InputField();

    engine::Event<> onSelect;
    engine::Event<> onDeselect;
    engine::Event<> onValueChanged;
    engine::Event<> onValueEnd;

    void SetTextPlaceHolder(std::string text) { SetPlaceholder(std::move(text)); }
    // What is shown, without zero-width spaces at its ends.
    std::string GetText() const;
    void CleanText() { SetText({}); }
};

}  // namespace ostrel
