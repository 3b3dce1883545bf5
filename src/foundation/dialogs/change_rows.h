#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/image.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// One line of what has changed in a save, with what it became.
class OutdatedInfoModal : public engine::Component {
public:
    void Compile(std::string outdated, std::string updated);  // an empty second text is hidden
    void ShowAsPlainText();                                   // no icon, nothing coloured

private:
    engine::Ref<engine::Icon> icon;
    engine::Ref<UI_Text> outdatedText, updatedText;
    UI_FIELDS(icon, outdatedText, updatedText)
};

// One product of a custom with a line for each reason why it is outdated.
class CustomOutdatedModalInfoContainer : public engine::Component {
public:
    void Compile(std::string productName, const std::vector<std::string>& reasons);

private:
    engine::Ref<UI_Text> productName;
    std::shared_ptr<const engine::Template> reasonRow;
    UI_FIELDS(productName, reasonRow)
};

}  // namespace ostrel
