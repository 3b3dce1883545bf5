#pragma once
#include "configurator3d/ui/custom_configurator_tab_base.h"
#include "configurator3d/ui/patches/patch_logo_panel.h"
#include "configurator3d/ui/patches/patch_text_panel.h"
#include "engine/core/findable.h"

namespace ostrel {

// The patches of the selected area, one slot at a time. It keeps nothing of them: LogoManager changes the records.
class CustomConfiguratorUI_PatchEditTab : public CustomConfigurator_TabBase,
                                          public engine::Findable<CustomConfiguratorUI_PatchEditTab> {
public:
    const PatchSlot& CurrentSlot() const { return m_slot; }

    void Init() override;
    void Show(bool show) override;

private:
    void Compile();
    void ClosePatchEditor();

    void CompilePatchToggles();
    void ShowPatchToggles(int count);
    void ChangePatchArea(int index);
    void ShowNewPatch();
    void OnDeleteButtonPressedCallback();
    int PatchCount() const;
    bool IsForLogos() const { return m_patchType == Enums::PatchTypeEnum::logo; }

    UI_PARTS(engine::Object, layerContainer);
    UI_PARTS(engine::Tabs, patchContainer);
    UI_PARTS(UI_Button, addPatchButton, designInfoButton, deleteButton);
    UI_PARTS(PatchLogoPanel, logoPanel);
    UI_PARTS(PatchTextPanel, textPanel);

    PatchSlot m_slot;
    Enums::PatchTypeEnum m_patchType = Enums::PatchTypeEnum::NONE;
    int m_supportedPatches = 0;
};

}  // namespace ostrel
