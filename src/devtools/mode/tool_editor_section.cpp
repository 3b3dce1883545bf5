/*
 * Fills the rows of the developer tools with their texts and connects their clicks. A section
 * toggles its own container, while entries and preset rows just pass clicks on to the functions
 * they were given.
 */
#include "devtools/mode/tool_editor_section.h"

#include "savedata/base/savedata_base.h"

namespace ostrel {

void ToolEditorSection::Compile(const std::string& title) {
    button->SetText(title);
    button->onClick.Add(this, &ToolEditorSection::OnSectionClick);
}

void ToolEditorSection::OnSectionClick() {
    containerEntry->SetActive(!containerEntry->IsActive());
    // Read after the toggle, so the chevron shows the new state: down for open, right for closed.
    button->SetIcon(containerEntry->IsActive() ? "chevron-down" : "chevron-right");
}

void ToolEditorSectionEntry::Compile(const std::string& text, std::optional<engine::Colour> swatch,
                                     std::function<void()> onClick) {
    title->SetText(text);
    // Without a swatch the icon is hidden, so it does not show a meaningless colour.
    img->GetObject().SetActive(swatch.has_value());
    if (swatch) img->SetColour(*swatch);
    Get<engine::Button>()->onClick.Add(this, std::move(onClick));
}

void PresetSaveDataEntryUI::Compile(const SavedataBase& record, std::function<void()> onCreate,
                                    std::function<void()> onView, const std::string& quantityText) {
    presetName->SetText(record.GetName(true));
    presetID->SetText(record.GetFormattedCode());
    quantity->SetText(quantityText);
    buttonCreate->onClick.Add(this, std::move(onCreate));
    buttonView->onClick.Add(this, std::move(onView));
}

}  // namespace ostrel
