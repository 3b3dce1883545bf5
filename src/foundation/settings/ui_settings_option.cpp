#include "foundation/settings/ui_settings_option.h"

namespace ostrel {

void UISettingsOption::ResetOption() {
    title->SetText({});
    content->GetObject().SetActive(false);
    button->GetObject().SetActive(false);
    button->onClick.RemoveAll();
    dropdown->GetObject().SetActive(false);
    dropdown->onChanged.RemoveAll();
    dropdown->ClearOptions();
    extraField_inputField->GetObject().SetActive(false);
    extraField_inputField->onValueEnd.RemoveAll();
    extraField_inputField->SetTextWithoutNotify({});
}

void UISettingsOption::Init(std::string text, std::string value) {
    title->SetText(std::move(text));
    content->SetText(std::move(value));
    content->GetObject().SetActive(true);
}

void UISettingsOption::Init(std::string text, int index, std::vector<std::string> options,
                            std::function<void(int)> onChosen) {
    title->SetText(std::move(text));
    dropdown->SetOptions(std::move(options));
    dropdown->SetIndexWithoutNotify(index);
    dropdown->onChanged.Add(this, std::move(onChosen));
    dropdown->GetObject().SetActive(true);
}

void UISettingsOption::Init(std::string text, std::string label, std::function<void()> onClick) {
    title->SetText(std::move(text));
    button->SetText(std::move(label));
    button->onClick.Add(this, std::move(onClick));
    button->GetObject().SetActive(true);
}

void UISettingsOption::Init(std::string text, std::string label, std::function<void()> onClick,
                            std::function<void(const std::string&)> onEdited) {
    Init(std::move(text), std::move(label), std::move(onClick));
    extraField_inputField->onValueEnd.Add(
        this, [this, onEdited = std::move(onEdited)] { onEdited(extraField_inputField->GetText()); });
    extraField_inputField->GetObject().SetActive(true);
}

}  // namespace ostrel
