#include "store/send/contact_form.h"

#include "engine/core/guard.h"
#include "engine/core/records/json.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"
#include "foundation/utilities/email.h"
#include "store/send/contact_rules.h"

namespace ostrel {
namespace {

std::string ChosenText(const engine::DropDown& field) {
    return field.Index() < 0 ? std::string() : field.Options()[static_cast<size_t>(field.Index())];
}

}  // namespace

void ContactForm::OnWake() {
    const auto changed = [this](const auto&) { onChanged.Raise(); };
    for (const auto& field : {firstNameField, surnameField, emailField, phoneField, clubnameField})
        field->onChanged.Add(this, changed);
    for (const auto& field : {sportField, membersField}) field->onChanged.Add(this, changed);
    privacyToggle->onChanged.Add(this, changed);
    CheckWhenLeft(*emailField, IsEmailValid, "ERROR_EMAIL_INPUT");
    CheckWhenLeft(*phoneField, IsPhoneNumberValid, "ERROR_PHONE_INPUT");
    privacyUrlButton->onClick.Add(this, [this] { engine::Application::Current().GetBrowser().Open(privacyUrl); });
    for (size_t place = 0; place < colorButton.size(); ++place)
        colorButton[place]->onClick.Add(this, [this, place] { OnMainColorButtonClick(place); });
}

// Half an address is no mistake yet: the error comes when the field is left, and goes as soon as it is mended.
void ContactForm::CheckWhenLeft(engine::InputField& field, bool (*isValid)(std::string_view), const char* errorKey) {
    field.onEndEdit.Add(this, [&field, isValid, errorKey](const std::string& text) {
        field.SetError(isValid(text) ? std::string() : TextOf(errorKey));
    });
    field.onChanged.Add(this, [&field, isValid](const std::string& text) {
        if (isValid(text)) field.SetError({});
    });
}

void ContactForm::SetupDropdownMenus() {
    std::vector<std::string> names;
    for (const std::string& key : engine::Split(sports, " "))
        names.push_back(engine::ToUpper(CatalogManager::GetValueByKeyONLINE(key)));
    sportField->SetOptions(std::move(names));
}

void ContactForm::ClearInfo() {
    for (const auto& field : {firstNameField, surnameField, emailField, phoneField, clubnameField, vATField}) {
        field->StopEditing();
        field->SetTextWithoutNotify({});
        field->SetError({});
    }
    SetupDropdownMenus();
    for (const auto& field : {sportField, membersField, currentBrandField}) field->SetIndexWithoutNotify(-1);
    privacyToggle->SetOnWithoutNotify(false);
    m_colors = {};
    ShowColors();
}

SendToStoreInfo ContactForm::Read() const {
    SendToStoreInfo form = m_colors;
    form.user_Name = firstNameField->Text();
    form.user_Surname = surnameField->Text();
    form.user_Email = emailField->Text();
    form.user_Phone = phoneField->Text();
    form.clubName = clubnameField->Text();
    form.p_iva = vATField->Text();
    form.sport = ChosenText(*sportField);
    form.numberOfMembers = ChosenText(*membersField);
    form.currentBrand = ChosenText(*currentBrandField);
    return form;
}

bool ContactForm::IsFilled() const {
    return !engine::json::Equal(Read(), SendToStoreInfo());
}

bool ContactForm::CheckInputFields() const {
    return privacyToggle->IsOn() && IsContactFormComplete(Read());
}

void ContactForm::OnMainColorButtonClick(size_t place) {
    colorsSelector->Ask(engine::Guard(this, [this, place](const OstrelColorDescriptor& color) {
        m_colors.*kClubColors[place].number = color.ColorNumber;
        m_colors.*kClubColors[place].hex = color.HEX;
        ShowColors();
    }));
}

void ContactForm::ShowColors() {
    for (size_t place = 0; place < colorButton.size(); ++place)
        colorButton[place]->GetObject().GetInChildren<ClubColor>()->Show(m_colors, place);
}

}  // namespace ostrel
