#include "patches/editor/club/patch_configurator_container.h"

#include "foundation/text_catalog.h"
#include "patches/rules/patch_texts.h"
#include "refdata/colors/color_manager.h"

namespace ostrel {

// A field also ends its edit when the editor closes.
template <class Change>
void PatchConfiguratorContainer::Edit(Change change) {
    if (!m_draft) return;
    change(*m_draft);
    OnPatchEdited.Raise();
}

template <class Value>
void PatchConfiguratorContainer::Connect(engine::DropDown& dropDown, PatchFormView::Choice PatchFormView::* choice,
                                         void (PatchDraft::*answer)(Value)) {
    dropDown.onChanged.Add(this, [=, this](int index) {
        const auto value = static_cast<Value>((m_view.*choice).options.at(static_cast<size_t>(index)).value);
        Edit([&](PatchDraft& draft) { (draft.*answer)(value); });
    });
}

void PatchConfiguratorContainer::OnWake() {
    Connect(*applicationDropdown, &PatchFormView::application, &PatchDraft::ChooseApplication);
    Connect(*processingDropdown, &PatchFormView::processing, &PatchDraft::ChooseProcessing);
    Connect(*dimensionsDropdown, &PatchFormView::dimension, &PatchDraft::ChooseDimension);
    Connect(*sizeDropdown, &PatchFormView::size, &PatchDraft::ChooseSize);
    Connect(*optionalDropdown, &PatchFormView::optional, &PatchDraft::ChooseOptional);
    Connect(*paletteDropdown, &PatchFormView::palette, &PatchDraft::ChoosePalette);
    for (size_t i = 0; i < sizeInput.size(); ++i)
        sizeInput[i]->onEndEdit.Add(this, [this, i](const std::string& typed) {
            Edit([&](PatchDraft& draft) { draft.TypeSize(PatchFormView::kSizeFields[i], typed); });
        });
    vectorRemoveFileButton->onClick.Add(this, [this] { Edit([](PatchDraft& draft) { draft.RemoveVectorFile(); }); });
}

void PatchConfiguratorContainer::SetupConfigContainer(PatchDraft* draft) {
    m_draft = nullptr;
    for (const auto& field : sizeInput) field->StopEditing();
    for (const auto& field : code) field->Reset();
    m_draft = draft;
    if (!draft) return;
    ShowTextPatchInfoContainer();
    patchWFScroller->SetOffset({0, 0});
}

void PatchConfiguratorContainer::ShowTextPatchInfoContainer() {
    textPatchInfoContainer->SetActive(!m_draft->IsLogo());
    if (m_draft->IsLogo()) return;
    const CSPatchData& patch = m_draft->Patch();
    const std::string colorName = ColorManager::Self()->GetOstrelCSColorAndNameByColorID(patch.GetFontColorID()).second;
    fontType->SetText(engine::Format("{0} ({1})", ClubShopFontName(patch.GetFontID()), patch.GetFontID()));
    fontColor->SetText(engine::Format("{0} ({1})", colorName, patch.GetFontColorID()));
}

void PatchConfiguratorContainer::Show(const PatchFormView& view) {
    m_view = view;
    ShowChoice(*applicationDropdown, view.application);
    ShowChoice(*processingDropdown, view.processing);
    ShowChoice(*dimensionsDropdown, view.dimension);
    ShowChoice(*sizeDropdown, view.size);
    dimensionSizeContainer->SetActive(!view.dimension.options.empty() || !view.size.options.empty());
    ShowChoice(*optionalDropdown, view.optional);
    optionalContainer->SetActive(!view.optional.options.empty());
    minQuantityDisclaimerLabel->SetText(view.minQuantityDisclaimer);
    minQuantityDisclaimerLabel->GetObject().SetActive(!view.minQuantityDisclaimer.empty());
    notRecommendedText->SetText(view.notRecommended);
    infoNotRecommended->SetActive(!view.notRecommended.empty());
    notRecommendedButton->GetObject().SetActive(!m_draft->IsEditingSinglePatch());
    ShowSizeDefinitionContainer();
    ShowColorSelectionContainer();
    ShowVectorButton();
    personalizationCodeContainer->SetActive(view.codes != PatchFormView::Access::Hidden);
    for (size_t i = 0; i < code.size(); ++i) code[i]->Show(view, i, m_draft->GetTempSKU());
}

void PatchConfiguratorContainer::ShowChoice(engine::DropDown& dropDown, const PatchFormView::Choice& choice) const {
    std::vector<std::string> texts;
    int chosen = -1;  // shows "Select"
    for (const PatchFormView::Choice::Option& option : choice.options) {
        if (option.value == choice.chosen && option.text != "-") chosen = static_cast<int>(texts.size());
        texts.push_back(option.text);
    }
    dropDown.GetObject().SetActive(!texts.empty());
    dropDown.SetOptions(std::move(texts));
    dropDown.SetIndexWithoutNotify(chosen);
    dropDown.RefreshCaption();
    dropDown.SetCaption(choice.caption);
    dropDown.SetError(choice.error);
    dropDown.SetInteractable(m_view.canEdit);
}

void PatchConfiguratorContainer::ShowSizeDefinitionContainer() {
    const auto isShown = [](const PatchFormView::SizeInput& size) { return !size.caption.empty(); };
    for (size_t i = 0; i < sizeInput.size(); ++i) {
        const PatchFormView::SizeInput& size = m_view.sizes[i];
        engine::InputField& field = *sizeInput[i];
        field.GetObject().SetActive(isShown(size));
        field.GetObject().Parent()->SetActive(isShown(size) || isShown(m_view.sizes[i ^ 1]));  // a row holds two
        field.SetCaption(size.caption);
        field.SetPlaceholder(size.placeholder);
        field.SetError(size.error);
        field.SetWrong(size.isWrong);
        field.SetInteractable(m_view.canEdit);
        if (!field.IsEditing()) field.SetTextWithoutNotify(size.text);
    }
    sizesContainer->SetActive(std::ranges::any_of(m_view.sizes, isShown));
    infoTooLarge->SetActive(m_view.isTooLargeSomewhere);
}

void PatchConfiguratorContainer::ShowColorSelectionContainer() {
    const bool usesVectorColors = m_draft->Record().patchColorPalette == Enums::PatchColorPalette::UseVectorFileColors;
    colorPickers->SetActive(!m_view.palette.options.empty());
    colorsLabel->SetText(m_view.palette.caption);
    ShowChoice(*paletteDropdown, {.options = m_view.palette.options, .chosen = m_view.palette.chosen});
    paletteDropdown->SetInteractable(m_view.canEdit && !usesVectorColors);
    colorButtonsContainerSelected->Show(m_draft->Record().usedColors);
    addColorButton->GetObject().SetActive(m_view.canEdit);
    useVectorFileColorsToggle->SetOnWithoutNotify(usesVectorColors);
    useVectorFileColorsToggle->SetInteractable(m_view.canEdit);
}

void PatchConfiguratorContainer::ShowVectorButton() {
    const bool isEditable = m_view.vector == PatchFormView::Access::Editable;
    const bool hasFile = !m_view.vectorFileName.empty();
    vectorContainer->SetActive(m_view.vector != PatchFormView::Access::Hidden);
    vectorLabel->SetText(TextOf("PATCH_VECTOR_FILE") + "*");
    vectorFileNameText->SetText(hasFile ? m_view.vectorFileName : TextOf("PATCH_NO_VECTOR_FILE"));
    vectorFileButton->GetObject().SetActive(isEditable);
    vectorRemoveFileButton->GetObject().SetActive(isEditable && hasFile);
}

}  // namespace ostrel
