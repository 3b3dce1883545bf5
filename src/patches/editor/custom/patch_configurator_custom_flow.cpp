#include "patches/editor/custom/patch_configurator_custom_flow.h"

#include "customflow/rules/open_custom_flow.h"
#include "engine/gfx/text/tags.h"
#include "foundation/text_catalog.h"
#include "patches/editor/patch_configurator.h"

namespace ostrel {
namespace {

// Without a value, the box around the label goes too.
void ShowFact(UI_Text& label, const std::string& value) {
    label.SetText(value);
    label.GetObject().Parent()->SetActive(!value.empty());
}

}  // namespace

void PatchConfiguratorCustomFlow::OnWake() {
    addColorButton->onClick.Add(this, [] { PatchConfigurator::Self()->ShowColorPickerModal(); });
    vectorDropdown->onChanged.Add(this, &PatchConfiguratorCustomFlow::OnVectorDropdownValueChanged);
    removeVectorButton->onClick.Add(this, &PatchConfiguratorCustomFlow::OnRemoveVectorFile);
    notesInputField->onEndEdit.Add(this, &PatchConfiguratorCustomFlow::OnNotesEndEdit);
    confirmButton->onClick.Add(this, &PatchConfiguratorCustomFlow::OnConfirmButtonPressed);
}

void PatchConfiguratorCustomFlow::Setup(std::shared_ptr<CFPatchData> patch) {
    const auto bundle = IOpenCustomFlow::Find()->SelectedCustomBundle();
    m_draft = std::make_unique<CustomPatchDraft>(bundle, std::move(patch), CustomFlowRights::Of(*bundle));
    usedLogoTexture = LoadPicture();
    notesInputField->SetTextWithoutNotify(Lead().PatchNotes);
    scroller->SetOffset({0, 0});
}

void PatchConfiguratorCustomFlow::RefreshOwner() {
    if (auto* flow = IOpenCustomFlow::Find()) flow->RefreshFCCPanel();
}

void PatchConfiguratorCustomFlow::Release() {
    DropRequests();
    vectorDropdown->Close();
    m_draft.reset();
    usedLogoTexture = nullptr;
}

void PatchConfiguratorCustomFlow::RefreshUI() {
    m_view = DescribeForm(*m_draft);
    ShowFacts();
    ShowColors();
    ShowVectorFile();
    notesContainer->SetActive(m_view.canEditNotes || !Lead().PatchNotes.empty());
    notesInputField->SetInteractable(m_view.canEditNotes);
    footer->SetActive(!m_view.confirmText.empty());
    confirmButton->SetText(m_view.confirmText);
    confirmButton->SetInteractable(m_view.canConfirm);
    PatchConfigurator::Self()->OnPatchEdited();
}

void PatchConfiguratorCustomFlow::ShowFacts() {
    MergedPatchIcon->SetActive(m_view.isMerged);
    textPatchInfoContainer->SetActive(!m_view.isLogo);
    ShowFact(*fontType, m_view.font);
    ShowFact(*fontColor, m_view.fontColor);
    ShowFact(*outlineColor, m_view.outlineColor);
    ShowFact(*CompiledWidthLabel, m_view.width);
    ShowFact(*CompiledHeightLabel, m_view.height);
    infoDoesNotFit->SetActive(!m_view.fitsEverywhere);
}

void PatchConfiguratorCustomFlow::ShowColors() {
    addColorLabel->SetText(m_view.colorsTitle);
    addColorButton->GetObject().SetActive(m_view.canAddColors);
    colorsContainer->Show(m_view.colors);
    noColors->GetObject().SetActive(m_view.colors.empty());
    suggestedColorContainerParent->SetActive(!m_view.suggestedColors.empty());
    suggestedColorContainer->Show(m_view.suggestedColors);
}

void PatchConfiguratorCustomFlow::ShowVectorFile() {
    vectorContainer->SetActive(m_view.isLogo);
    ShowFact(*compiledVectorFilename, m_view.vectorFileName);
    std::vector<std::string> texts;
    for (const auto& option : m_view.vectorOptions) texts.push_back(option.text);
    vectorDropdown->GetObject().SetActive(!texts.empty());
    vectorDropdown->SetOptions(std::move(texts));
    vectorDropdown->SetIndexWithoutNotify(m_view.currentDropDownVectorIndex);
    vectorDropdown->RefreshCaption();
    removeVectorButton->GetObject().SetActive(m_view.canRemoveVectorFile);
    removedVector->GetObject().SetActive(!m_view.replacedVectorFile.empty());
    removedVector->SetText("<b>" + TextOf("REPLACED_BY") + "</b>: " + engine::EscapeTags(m_view.replacedVectorFile));
}

void PatchConfiguratorCustomFlow::OnNotesEndEdit(const std::string& notes) {
    if (!m_draft || notes == Lead().PatchNotes) return;
    m_draft->SetNotes(notes);
    IOpenCustomFlow::Find()->SaveCurrentCustomBundle();
    RefreshUI();  // notes can stand in for colours
}

// When the disk refuses, the user has been told, and may confirm again.
void PatchConfiguratorCustomFlow::OnConfirmButtonPressed() {
    IOpenCustomFlow& flow = *IOpenCustomFlow::Find();
    m_draft->ApplyChangesFromTempToOriginal();
    if (!flow.SaveCurrentCustomBundle()) return;
    flow.SetLatestPatchEndEditTime();
    PatchConfigurator::Self()->ClosePanel();
}

}  // namespace ostrel
