#pragma once
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/toggle.h"
#include "foundation/widgets/ui_text.h"
#include "patches/editor/club/personalization_code_input_field.h"
#include "patches/profiles/patch_color_chips.h"

namespace ostrel {

// The controls of the club shop's form. It shows a PatchFormView and hands each answer to the draft; what needs a
// dialog or a service is left to its owner.
class PatchConfiguratorContainer : public engine::Component {
public:
    engine::Event<> OnPatchEdited;

    void SetupConfigContainer(PatchDraft* draft);  // null: there is none any more
    void Show(const PatchFormView& view);

    void OnWake() override;

    UI_PARTS(UI_ButtonBase, addColorButton, useVectorFileColorsInfo, vectorFileButton);
    UI_PARTS(UI_ButtonBase, notRecommendedButton, tooLargeButton);
    UI_PARTS(engine::Toggle, useVectorFileColorsToggle);
    UI_PARTS(engine::Numbered<PersonalizationCodeInputField>, code);  // in the order of kCodeFields

private:
    template <class Change>
    void Edit(Change change);
    template <class Value>
    void Connect(engine::DropDown& dropDown, PatchFormView::Choice PatchFormView::* choice,
                 void (PatchDraft::*answer)(Value));
    void ShowTextPatchInfoContainer();
    void ShowChoice(engine::DropDown& dropDown, const PatchFormView::Choice& choice) const;
    void ShowSizeDefinitionContainer();
    void ShowColorSelectionContainer();
    void ShowVectorButton();

    UI_PARTS(engine::ScrollView, patchWFScroller);
    UI_PARTS(engine::Object, textPatchInfoContainer, infoNotRecommended, sizesContainer, infoTooLarge,
             optionalContainer);
    UI_PARTS(engine::Object, dimensionSizeContainer, colorPickers, vectorContainer, personalizationCodeContainer);
    UI_PARTS(UI_Text, fontType, fontColor, minQuantityDisclaimerLabel, notRecommendedText, colorsLabel);
    UI_PARTS(UI_Text, vectorFileNameText, vectorLabel);
    UI_PARTS(engine::DropDown, applicationDropdown, processingDropdown, dimensionsDropdown, sizeDropdown);
    UI_PARTS(engine::DropDown, optionalDropdown, paletteDropdown);
    UI_PARTS(engine::Numbered<engine::InputField>, sizeInput);  // in the order of kSizeFields
    UI_PARTS(PatchColorChips, colorButtonsContainerSelected);
    UI_PARTS(UI_ButtonBase, vectorRemoveFileButton);

    PatchDraft* m_draft = nullptr;
    PatchFormView m_view;
};

}  // namespace ostrel
