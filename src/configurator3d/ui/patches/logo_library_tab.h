#pragma once
#include <set>

#include "configurator3d/ui/custom_configurator_tab_base.h"
#include "patches/profiles/ui_patch_profiles_panel.h"

namespace ostrel {

// The profiles that the library has approved for the logo being edited. One that is chosen gives it size and colours.
class CustomConfiguratorUI_LogoLibrary : public CustomConfigurator_TabBase {
public:
    void Init() override;

private:
    using Patch = std::shared_ptr<CustomPatchInfo>;
    using Profile = LogoLibraryResponse::LLResponsePatch;

    void Compile(const Patch& patch, const engine::Shared<engine::Texture>& picture, glm::vec2 maxSize);
    void HandlePatchProfiles(const Patch& patch);
    void ApplyPatchProfile(const Profile& profile);
    bool AlmostOnePatchProfileApplied() const;
    void CloseLogoLibraryPanel();

    UI_PARTS(UIPatchProfilesPanel, patchProfilePanels);
    Patch currentCustomPatchInfo;
    std::set<std::string> PatchesModifiedWithPatchProfileData;  // ids of those that have not changed since
};

}  // namespace ostrel
