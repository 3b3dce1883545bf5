#pragma once
#include "configurator3d/ui/custom_configurator_tab_base.h"
#include "configurator3d/ui/patches/flat_pattern.h"
#include "engine/ui/controls/drop_down.h"
#include "foundation/enums.h"

namespace ostrel {

// The first step to a logo, name or number: where it is to stand.
class CustomConfiguratorUI_PatchAreaSelectionTab : public CustomConfigurator_TabBase {
public:
    void Init() override;
    void Show(bool show) override;

private:
    void OnProductPatchAreaSelectionButtonPressedCallback();
    void FindPatchLogoAreasWithoutVector();
    void UpdateAvailablePatchAreas(Enums::PatchTypeEnum type);
    void SetConfirmPatchAreaButtonEnabled(bool isEnabled);
    void OnConfirmAreaPatchButtonPressedCallBack();

    UI_PARTS(engine::DropDown, patchTypeDropdrown);
    UI_PARTS(FlatPattern, pattern);
    UI_PARTS(UI_Text, selectedAreaName);
    UI_PARTS(engine::Object, warning);
    UI_PARTS(UI_Button, confirmPatchAreaBtn);
};

}  // namespace ostrel
