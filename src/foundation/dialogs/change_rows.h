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
    UI_PARTS(engine::Icon, icon);
    UI_PARTS(UI_Text, outdatedText, updatedText);
};

// One product of a custom with a line for each reason why it is outdated.
class CustomOutdatedModalInfoContainer : public engine::Component {
public:
    void Compile(std::string productName, const std::vector<std::string>& reasons);

private:
    UI_PARTS(UI_Text, productName);
    UI_PARTS(engine::Template, reasonRow);
};

}  // namespace ostrel
