#pragma once
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/scroll_view.h"
#include "foundation/widgets/ui_button.h"
#include "patches/editor/patch_sub_form.h"
#include "patches/form/custom/custom_form_view.h"
#include "patches/profiles/patch_color_chips.h"

namespace ostrel {

// The editor's form for a merged patch of a custom bundle. Notes and a file from the device are stored at once; colours
// and a file from the list wait for "confirm".
class PatchConfiguratorCustomFlow : public PatchSubForm {
public:
    void Setup(std::shared_ptr<CFPatchData> patch);
    void RefreshUI() override;
    void RefreshOwner() override;
    void Release() override;

    // --- for the frame (patch_configurator_custom_flow_frame.cpp)
    std::string Title() const override;
    PatchPicture::Content Picture() const override;
    std::vector<ProductPreviewData> Products() const override;
    PatchStatusIcon::PatchStatus Status(const LibraryAnswer& logo) const override;
    bool CanEditPatchDetails() const override { return m_draft->Rights().CanEditPatchDetails(); }
    bool HasChanges() const override { return m_draft->HasChanges(); }
    std::string VectorFilePath() const override;
    PatchProfiles OfferedProfiles(const LogoData& logo) const override;
    int FindMatchingPatchProfile(const PatchProfiles& profiles) const override;
    PatchProfileApplicationResult GetQuantityProductsPatchProfileCanBeApplied(const PatchProfile&) const override;
    bool Accepts(const PatchProfile& profile) const override;
    void ApplyPatchProfile(const PatchProfile& profile) override;
    PatchDataInfo ColorAdapter() override { return PatchDataInfo(m_draft->LogoInfo()); }

    void OnWake() override;

private:
    const CustomPatchInfo& Lead() const { return m_draft->Lead(); }
    void ShowFacts();
    void ShowColors();
    void ShowVectorFile();
    void OnNotesEndEdit(const std::string& notes);
    void OnConfirmButtonPressed();

    // --- patch_configurator_custom_flow_frame.cpp
    engine::Shared<engine::Texture> LoadPicture() const;

    // --- patch_configurator_custom_flow_vector.cpp
    void OnVectorDropdownValueChanged(int index);
    void ChooseListedFile(const std::string& name);
    void OnVectorPickerUploaded(const PickedFile& file);
    void ShowVectorPreviewAndConvertToPng(const PickedFile& file, const Converted& onAccepted);
    void StoreUpload(const PickedFile& file, const ConvertedVectorInfoImage* image);
    void LinkUpload(VectorFile file);
    void LookUpLogoLibraryID(const PickedFile& file);
    void OnRemoveVectorFile();
    void StoreVectorChange();

    UI_PARTS(engine::ScrollView, scroller);
    UI_PARTS(engine::Object, MergedPatchIcon, textPatchInfoContainer, infoDoesNotFit, footer);
    UI_PARTS(engine::Object, suggestedColorContainerParent, vectorContainer, notesContainer);
    UI_PARTS(UI_Text, fontType, fontColor, outlineColor, CompiledWidthLabel, CompiledHeightLabel);
    UI_PARTS(UI_Text, addColorLabel, noColors, compiledVectorFilename, removedVector);
    UI_PARTS(PatchColorChips, colorsContainer, suggestedColorContainer);
    UI_PARTS(engine::DropDown, vectorDropdown);
    UI_PARTS(engine::InputField, notesInputField);
    UI_PARTS(UI_ButtonBase, addColorButton, removeVectorButton, confirmButton);

    std::unique_ptr<CustomPatchDraft> m_draft;  // none while the editor is closed
    CustomFormView m_view;
    engine::Shared<engine::Texture> usedLogoTexture;
};

}  // namespace ostrel
