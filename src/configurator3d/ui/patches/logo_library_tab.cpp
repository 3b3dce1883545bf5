#include "configurator3d/ui/patches/logo_library_tab.h"

#include "configurator3d/core/logo_manager.h"
#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "configurator3d/ui/patches/patch_edit_tab.h"
#include "patches/profiles/profile_comparison.h"

namespace ostrel {
namespace {

UIPatchProfilesPanel::Logo WithVectorFile(const std::shared_ptr<CustomPatchInfo>& patch) {
    return {patch, CustomConfiguratorManager::Self()->FindFileOfCustom(patch->GetVectorFilename())};
}

}  // namespace

void CustomConfiguratorUI_LogoLibrary::Init() {
    CustomConfigurator_TabBase::Init();
    auto* root = CustomConfiguratorUIManager::Self();
    auto* configurator = CustomConfiguratorManager::Self();
    if (!root || !configurator) return;
    onBackCallback = [this] { CloseLogoLibraryPanel(); };
    root->OnLogoPreviewUpdated.Add(this, &CustomConfiguratorUI_LogoLibrary::HandlePatchProfiles);
    root->OnLogoLibraryButtonPressed.Add(this, &CustomConfiguratorUI_LogoLibrary::Compile);
    patchProfilePanels->OnLogoLibraryPatchProfilesUpdated.Add(
        this, [root](int count) { root->OnLogoLibraryPatchProfilesUpdated.Raise(std::to_string(count)); });

    const auto forget = [this](const Patch& patch, CustomProductType) {
        PatchesModifiedWithPatchProfileData.erase(patch->ID);
    };
    configurator->OnPatchLogoRemoved.Add(this, forget);
    configurator->OnPatchLogoUpdated.Add(this, forget);
}

void CustomConfiguratorUI_LogoLibrary::HandlePatchProfiles(const Patch& patch) {
    currentCustomPatchInfo = patch;
    patchProfilePanels->LoadCustomPatchProfiles(WithVectorFile(patch));
}

void CustomConfiguratorUI_LogoLibrary::Compile(const Patch& patch, const engine::Shared<engine::Texture>& picture,
                                               glm::vec2 maxSize) {
    currentCustomPatchInfo = patch;
    CustomConfiguratorUIManager::Self()->ShowSideTab(sideTabType, true);
    const auto choose = [this](Profile profile) {
        ApplyPatchProfile(profile);
        OnBackButtonPressed();
    };
    patchProfilePanels->Compile(WithVectorFile(patch), Guard(this, choose), picture, maxSize,
                                AlmostOnePatchProfileApplied());
}

void CustomConfiguratorUI_LogoLibrary::ApplyPatchProfile(const Profile& profile) {
    const PatchSlot& slot = CustomConfiguratorUI_PatchEditTab::Self()->CurrentSlot();
    LogoManager::Self()->OnEditPatchLogoSizeFromLLProfile(slot.areaName, slot.index, profile);
    TakeColorsOfProfile(*currentCustomPatchInfo, profile);
    PatchesModifiedWithPatchProfileData.insert(currentCustomPatchInfo->ID);
}

bool CustomConfiguratorUI_LogoLibrary::AlmostOnePatchProfileApplied() const {
    return PatchesModifiedWithPatchProfileData.contains(currentCustomPatchInfo->ID);
}

// A logo that has a profile's size and no colours yet gets that profile's.
void CustomConfiguratorUI_LogoLibrary::CloseLogoLibraryPanel() {
    if (currentCustomPatchInfo->GetColors().empty() && !AlmostOnePatchProfileApplied())
        if (const auto matching = patchProfilePanels->GetMatchingProfile()) ApplyPatchProfile(*matching);
    auto& root = *CustomConfiguratorUIManager::Self();
    root.ShowSideTab(sideTabType, false);
    root.OnPatchAreaButtonConfirmPressed.Raise();
}

}  // namespace ostrel
