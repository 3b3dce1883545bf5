// Dialogs that ask for a value: a text, one of a list, a switch.
#include "engine/core/text/text.h"
#include "foundation/dialogs/modal_parts.h"
#include "foundation/text_catalog.h"

namespace ostrel {

namespace {

// As wide as the panel when no width is given.
void Fill(engine::DropDown& list, std::vector<std::string> options, float width) {
    list.Get<engine::LayoutItem>()->Set(width > 0 ? engine::Wish{width, width} : engine::Wish{0, 0, 1}, {});
    list.ClearOptions();
    const int index = list.Index();
    list.SetOptions(std::move(options));
    list.SetIndexWithoutNotify(index);
    list.GetObject().Parent()->SetActive(true);
}

constexpr float kLineHeight = 56, kTextHeight = 256;
constexpr float kLargeWidth = 508, kSmallWidth = 268;

}  // namespace

void ModalManager::ShowInput(std::string placeholder, std::string text, int characterLimit, bool isMultiLine) {
    UI_InputField& field = *m_parts->inputField;
    field.SetMultiLine(isMultiLine);
    field.SetFrameHeight(isMultiLine ? kTextHeight : kLineHeight);
    field.SetUnit({});
    field.isReadOnly = false;
    field.SetTextPlaceHolder(std::move(placeholder));
    field.SetCharacterLimit(characterLimit);
    field.SetTextWithoutNotify(text);
    m_prefilled = field.Text();
    field.GetObject().SetActive(true);
    m_parts->counter->GetObject().SetActive(isMultiLine);
    OnInputFiledValueChanged(text);
}

bool ModalManager::HasTypedText() const {
    const UI_InputField& field = *m_parts->inputField;
    return IsDialogUp() && field.GetObject().IsActive() && !field.isReadOnly && field.Text() != m_prefilled;
}

void ModalManager::OnInputFiledValueChanged(const std::string& text) {
    const std::string trimmed = engine::Trim(text);
    const int limit = m_parts->inputField->CharacterLimit();
    const std::string count =
        std::to_string(engine::TextLength(trimmed)) + " / " + (limit < 1 ? "- - -" : std::to_string(limit));
    if (m_parts->counter->GetObject().IsActive())
        m_parts->counter->SetText(count);
    else
        m_parts->inputField->SetUnit(count);
    if (m_isMandatory) m_parts->confirm->Interactable(!trimmed.empty());
    if (m_usingKitBuilder) CheckCompiledFiledForCS();
}

void ModalManager::ShowModalInput(std::string title, std::string message, std::string placeholder, std::string confirm,
                                  TextAction onConfirm, std::string cancel, Action onCancel, std::string prefilled,
                                  int characterLimit, bool isMandatory) {
    Prepare(std::move(title), std::move(message), {.confirm = std::move(confirm), .cancel = std::move(cancel)});
    m_answers.OnConfirmInput = std::move(onConfirm);
    m_answers.OnCancel = std::move(onCancel);
    m_isMandatory = isMandatory;
    ShowInput(std::move(placeholder), std::move(prefilled), characterLimit, false);
    Present();
}

void ModalManager::ShowModalInputExtended(std::string title, std::string message, std::string placeholder,
                                          std::string confirm, TextAction onConfirm, std::string cancel,
                                          Action onCancel, std::string prefilled, int characterLimit) {
    Labels labels;
    if (onConfirm) {
        labels.confirm = std::move(confirm);
        labels.cancel = std::move(cancel);
    } else {
        labels.next = TextOf("CONTINUE");
    }
    Prepare(std::move(title), std::move(message), std::move(labels));
    ShowInput(std::move(placeholder), std::move(prefilled), characterLimit, true);
    m_parts->inputField->isReadOnly = !onConfirm;
    m_answers.OnConfirmInput = std::move(onConfirm);
    m_answers.OnCancel = std::move(onCancel);
    Present();
}

void ModalManager::ShowModalDropdown(std::string title, std::string message, std::string confirm, std::string cancel,
                                     std::vector<std::string> options, IndexAction onConfirm, Action onCancel,
                                     bool isLarge) {
    Prepare(std::move(title), std::move(message), {.confirm = std::move(confirm), .cancel = std::move(cancel)},
            choiceHeight);
    Fill(*m_parts->dropdown, std::move(options), isLarge ? kLargeWidth : kSmallWidth);
    m_answers.OnConfirmDropdown = std::move(onConfirm);
    m_answers.OnCancel = std::move(onCancel);
    Present();
}

void ModalManager::ShowModalDropDownCustom(std::string title, std::string message, std::string confirm,
                                           CategoryAction onConfirm, std::string cancel, Action onCancel,
                                           std::vector<Category> options, std::optional<Category> chosen) {
    Prepare(std::move(title), std::move(message), {.confirm = std::move(confirm), .cancel = std::move(cancel)});
    ZoltDropdownWrapper& list = *m_parts->categories;
    list.GetObject().SetActive(true);
    list.ClearOptions();
    for (const Category& option : options) list.AddOption(option.first, option);
    list.SetValueWithoutNotify(-1);
    if (chosen) list.SelectWithoutNotify(*chosen);
    m_answers.OnConfirmDropdownCustomCategory = std::move(onConfirm);
    m_answers.OnCancel = std::move(onCancel);
    Present();
}

void ModalManager::ShowModalToggle(std::string title, std::string message, std::string confirm, std::string cancel,
                                   std::string toggle, bool isOn, Action onConfirm, Action onCancel) {
    Prepare(std::move(title), std::move(message), {.confirm = std::move(confirm), .cancel = std::move(cancel)},
            choiceHeight);
    m_parts->toggle->SetText(std::move(toggle));
    m_parts->toggle->SetOnWithoutNotify(isOn);
    m_parts->toggle->GetObject().SetActive(true);
    m_answers.OnConfirm = std::move(onConfirm);
    m_answers.OnCancel = std::move(onCancel);
    Present();
}

void ModalManager::ShowModalToggleDropdown(std::string title, std::string message, std::string confirm,
                                           std::string cancel, std::string toggle, std::vector<std::string> options,
                                           bool isOn, Action onConfirm, Action onCancel, bool reorder) {
    ShowModalToggle(std::move(title), std::move(message), std::move(confirm), std::move(cancel), std::move(toggle),
                    isOn, std::move(onConfirm), std::move(onCancel));
    Object& list = *m_parts->dropdownRow;
    Fill(*m_parts->dropdown, std::move(options), kLargeWidth);
    list.SetActive(isOn);
    m_parts->toggle->onChanged.Add(this, [this](bool on) {
        m_parts->dropdownRow->SetActive(on);
        Fit(*m_parts->mainPanel, *m_parts->content, extendedHeight);
    });
    const int toggleIndex = m_parts->toggle->GetObject().ChildIndex();
    if ((list.ChildIndex() < toggleIndex) != reorder) list.SetChildIndex(toggleIndex);
    Fit(*m_parts->mainPanel, *m_parts->content, extendedHeight);
}

bool ModalManager::IsToggleOn() const {
    return m_parts->toggle->IsOn();
}

// --- name and category of a part of a kit: a name that nobody has typed follows the category

void ModalManager::ShowModal_SubkitCategorySelectionAndNameEdit_InputDropdown(
    std::string title, std::string message, std::string placeholder, std::string confirm,
    std::vector<std::string> categories, TextAction onConfirmName, IndexAction onConfirmCategory, std::string cancel,
    Action onCancel, std::optional<Subkit> subkit, std::string prefilled, int characterLimit) {
    Prepare(std::move(title), std::move(message), {.confirm = std::move(confirm), .cancel = std::move(cancel)},
            choiceHeight);
    m_usingKitBuilder = true;
    m_answers.OnConfirmInput = std::move(onConfirmName);
    m_answers.OnConfirmDropdown = std::move(onConfirmCategory);
    m_answers.OnCancel = std::move(onCancel);
    engine::DropDown& list = *m_parts->dropdown;
    Fill(list, std::move(categories), 0);
    list.onChanged.Add(this, [this](int index) {
        const auto& options = m_parts->dropdown->Options();
        const std::string name = m_parts->inputField->Text();
        if (name.empty() || std::ranges::count(options, name) > 0)
            m_parts->inputField->SetText(index == 0 ? std::string() : options[static_cast<size_t>(index)]);
        CheckCompiledFiledForCS();
    });
    ShowInput(std::move(placeholder), std::move(prefilled), characterLimit, false);
    if (subkit) {
        if (subkit->category != Enums::SubkitCategory::NONE) list.SetIndex(static_cast<int>(subkit->category) - 1);
        m_parts->inputField->SetText(subkit->name);  // after the category, which suggests a name of its own
    }
    CheckCompiledFiledForCS();
    Present();
}

void ModalManager::CheckCompiledFiledForCS() {
    m_parts->confirm->Interactable(m_parts->dropdown->Index() != 0 || !m_parts->inputField->Text().empty());
}

void ModalManager::FillAddedDropdown(std::vector<std::string> options, IndexAction onConfirm) {
    m_parts->dropdownAdded->ClearOptions();
    m_parts->dropdownAdded->SetOptions(std::move(options));
    m_answers.OnConfirmDropdownAdded = std::move(onConfirm);
}

void ModalManager::SetDropdownSelectedOptions() {
    if (m_usingKitBuilder) m_parts->dropdownAddedRow->SetActive(m_parts->dropdown->Index() == 0);
}

bool ModalManager::CheckDropdownSelectedOptions() const {
    return !m_usingKitBuilder || m_parts->dropdownAdded->Index() != 0;
}

bool ModalManager::CheckInputField() const {
    return !m_usingKitBuilder || !m_parts->inputField->Text().empty();
}

}  // namespace ostrel
