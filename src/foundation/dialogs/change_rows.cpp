#include "foundation/dialogs/change_rows.h"

#include "engine/ui/theme.h"

namespace ostrel {

void OutdatedInfoModal::Compile(std::string outdated, std::string updated) {
    outdatedText->SetText(std::move(outdated));
    updatedText->GetObject().SetActive(!updated.empty());
    updatedText->SetText(std::move(updated));
}

void OutdatedInfoModal::ShowAsPlainText() {
    icon->GetObject().SetActive(false);
    outdatedText->ChangeStyle([](engine::TextStyle& style) { style.hasTags = true; });  // the broken limit is red
    outdatedText->SetTextColor(engine::Theme::Self().GetColour("ink"));
}

void CustomOutdatedModalInfoContainer::Compile(std::string name, const std::vector<std::string>& reasons) {
    productName->SetText(std::move(name));
    for (const std::string& reason : reasons)
        engine::Instantiate(*reasonRow, GetObject())->GetInChildren<UI_Text>()->SetText(reason);
}

}  // namespace ostrel
