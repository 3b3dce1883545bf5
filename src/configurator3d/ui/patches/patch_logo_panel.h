#pragma once
#include "configurator3d/ui/patches/patch_move_panel.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/tabs.h"

namespace ostrel {

struct CustomPatchInfo;
struct LogManArea;

// The logo of one slot: what it is, how large, and where in its area.
class PatchLogoPanel : public engine::Component {
public:
    engine::Event<> onUploaded;

    void Compile(PatchSlot slot);
    void ShowSizeMode() { ShowMode(0); }
    void Clear();  // lets go of the picture

    void OnWake() override;

private:
    using Patch = std::shared_ptr<CustomPatchInfo>;
    Patch Logo() const;

    void SetUpperArea(const LogManArea& area);
    void UpdateLogoPreview();
    void UpdatePatchLogoRelatedInfoAndButtons();
    void HandleLogoLibraryPatchProfilesButton(const Patch& patch);
    void ShowMode(int index);

    void OnUploadButtonPressedCallback();
    void OnLogoLibraryButtonPressedCallback();

    UI_PARTS(engine::Object, sizeableAreaContainer, areaBackground, vecInfo, logoLibraryInfo, sizeContainer);
    UI_PARTS(engine::Image, sizeableAreaRect);
    UI_PARTS(UI_Text, areaSizeLabel);
    UI_PARTS(UI_Button, uploadButton, logoLibraryButton, zoomMinusButton, zoomPlusButton);
    UI_PARTS(engine::Badge, logoLibraryPatchProfilesIndicator);
    UI_PARTS(engine::Tabs, modes);
    UI_PARTS(engine::InputField, logoWidth, logoHeight);
    UI_PARTS(CustomConfiguratorUI_PatchEditTab_Move, movePanel);
    PatchSlot m_slot;
    std::string m_shownWidth, m_shownHeight;
};

}  // namespace ostrel
