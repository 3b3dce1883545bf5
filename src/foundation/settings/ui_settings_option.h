#pragma once
#include <functional>

#include "engine/core/fields.h"
#include "engine/ui/controls/drop_down.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_input_field.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// One row of the settings: a title with a value, a list or an action. Init decides which; rows are used again.
class UISettingsOption : public engine::Component {
public:
    void ResetOption();
    void Init(std::string text, std::string value);
    void Init(std::string text, int index, std::vector<std::string> options, std::function<void(int)> onChosen);
    void Init(std::string text, std::string label, std::function<void()> onClick);
    // With a field beside the button.
    void Init(std::string text, std::string label, std::function<void()> onClick,
              std::function<void(const std::string&)> onEdited);

private:
    UI_PARTS(UI_Text, title, content);
    UI_PARTS(UI_ButtonBase, button);
    UI_PARTS(engine::DropDown, dropdown);
    UI_PARTS(UI_InputField, extraField_inputField);
};

}  // namespace ostrel
