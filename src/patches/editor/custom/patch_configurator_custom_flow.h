#pragma once
#include "customflow/rules/cf_patch_data.h"
#include "foundation/widgets/ui_button.h"
#include "patches/editor/patch_sub_form.h"
#include "patches/profiles/patch_color_chips.h"

namespace ostrel {

// The editor's form for a merged patch of a custom bundle. It edits the lead record of a copy.
class PatchConfiguratorCustomFlow : public PatchSubForm {
public:
    void Setup(std::shared_ptr<CFPatchData> patch);
    void RefreshUI() override;

    // --- for the frame (patch_configurator_custom_flow_frame.cpp)
    std::string Title() const override;
    PatchPicture::Content Picture() const override;
    std::vector<ProductPreviewData> Products() const override;
    bool CanEditPatchDetails() const override;
    bool HasChanges() const override;
    std::string VectorFilePath() const override;
    PatchProfiles OfferedProfiles(const LogoData& logo) const override;
    int FindMatchingPatchProfile(const PatchProfiles& profiles) const override;
    PatchProfileApplicationResult GetQuantityProductsPatchProfileCanBeApplied(const PatchProfile&) const override;
    bool Accepts(const PatchProfile& profile) const override;
    void ApplyPatchProfile(const PatchProfile& profile) override;
    PatchDataInfo ColorAdapter() override { return PatchDataInfo(tempPatchdataInfo->LogoInfo()); }
    void RefreshOwner() override;
    void Release() override;

    void OnWake() override;

private:
    CustomPatchInfo& Lead() const { return *tempPatchdataInfo->LogoInfo(); }

    UI_PARTS(PatchColorChips, colorsContainer);
    UI_PARTS(UI_ButtonBase, addColorButton);
    std::shared_ptr<SavedataCustomBundle> m_bundle;
    std::shared_ptr<CFPatchData> originalPatchdataInfo;  // as the details tab holds it
    std::shared_ptr<CFPatchData> tempPatchdataInfo;
    engine::Shared<engine::Texture> usedLogoTexture;
};

}  // namespace ostrel
