#include "patches/editor/custom/patch_configurator_custom_flow.h"

#include "patches/editor/patch_configurator.h"

namespace ostrel {

void PatchConfiguratorCustomFlow::OnWake() {
    addColorButton->onClick.Add(this, [] { PatchConfigurator::Self()->ShowColorPickerModal(); });
}

void PatchConfiguratorCustomFlow::RefreshUI() {
    colorsContainer->Show(Lead().GetColors());
    addColorButton->GetObject().SetActive(CanEditPatchDetails() && Lead().LogoType == Enums::PatchTypeEnum::logo);
    PatchConfigurator::Self()->OnPatchEdited();
}

}  // namespace ostrel
