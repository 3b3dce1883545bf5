#pragma once
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/toggle.h"
#include "store/club_colors.h"
#include "store/send/sts_colors_selector.h"

namespace ostrel {

// Who the guest is, and which club the request is for.
class ContactForm : public engine::Component {
public:
    engine::Event<> onChanged;
    engine::Ref<STSColorsSelector> colorsSelector;

    void ClearInfo();
    SendToStoreInfo Read() const;  // without shop and date
    bool IsFilled() const;         // in part, at least
    bool CheckInputFields() const;

    void OnWake() override;

private:
    void SetupDropdownMenus();
    void CheckWhenLeft(engine::InputField& field, bool (*isValid)(std::string_view), const char* errorKey);
    void OnMainColorButtonClick(size_t place);
    void ShowColors();

    UI_PARTS(engine::InputField, firstNameField, surnameField, emailField, phoneField, clubnameField, vATField);
    UI_PARTS(engine::DropDown, sportField, membersField, currentBrandField);
    UI_PARTS(engine::Toggle, privacyToggle);
    UI_PARTS(engine::Button, privacyUrlButton);
    UI_PARTS(engine::Numbered<engine::Button>, colorButton);
    std::string sports;  // keys of the product texts, with blanks between them
    std::string privacyUrl;
    UI_FIELDS(sports, privacyUrl)

    SendToStoreInfo m_colors;
};

}  // namespace ostrel
