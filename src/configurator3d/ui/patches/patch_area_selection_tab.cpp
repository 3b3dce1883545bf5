#include "configurator3d/ui/patches/patch_area_selection_tab.h"

#include "configurator3d/core/logo_manager.h"
#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "foundation/text_catalog.h"

namespace ostrel {

void CustomConfiguratorUI_PatchAreaSelectionTab::Init() {
    using Self = CustomConfiguratorUI_PatchAreaSelectionTab;
    CustomConfigurator_TabBase::Init();
    auto* root = CustomConfiguratorUIManager::Self();
    auto* logos = LogoManager::Self();
    if (!root || !logos) return;
    root->OnProductPatchAreaSelectionButtonPressed.Add(this, &Self::OnProductPatchAreaSelectionButtonPressedCallback);
    logos->OnAreaPatchSelected.Add(this, &Self::SetConfirmPatchAreaButtonEnabled);
    logos->OnDoubleClickAreaSelected.Add(this, &Self::OnConfirmAreaPatchButtonPressedCallBack);
    confirmPatchAreaBtn->onClick.Add(this, &Self::OnConfirmAreaPatchButtonPressedCallBack);
    patchTypeDropdrown->onChanged.Add(this, [this](int index) {
        using enum Enums::PatchTypeEnum;
        constexpr std::array kOptions{NONE, logo, text, numbers};
        UpdateAvailablePatchAreas(kOptions.at(static_cast<size_t>(index)));
    });
}

void CustomConfiguratorUI_PatchAreaSelectionTab::Show(bool show) {
    CustomConfigurator_TabBase::Show(show);
    auto* logos = LogoManager::Self();
    if (!logos) return;
    logos->canSelectArea = logos->showAreeOn3D = show;
    logos->areeShowOnlySel3D = !show;
    pattern->Show(show);
}

void CustomConfiguratorUI_PatchAreaSelectionTab::OnProductPatchAreaSelectionButtonPressedCallback() {
    FindPatchLogoAreasWithoutVector();
    patchTypeDropdrown->SetIndexWithoutNotify(0);
    UpdateAvailablePatchAreas(Enums::PatchTypeEnum::NONE);
    CustomConfiguratorUIManager::Self()->ShowSideTab(sideTabType, true);
}

void CustomConfiguratorUI_PatchAreaSelectionTab::FindPatchLogoAreasWithoutVector() {
    std::vector<std::string> areas = CustomConfiguratorManager::Self()->GetAllCurrentPatchLogoTypeWithoutVector();
    warning->SetActive(!areas.empty());
    LogoManager::Self()->SetPatchLogoAreaWithoutVector(std::move(areas));
}

void CustomConfiguratorUI_PatchAreaSelectionTab::UpdateAvailablePatchAreas(Enums::PatchTypeEnum type) {
    LogoManager::Self()->ResetSelectedArea();
    LogoManager::Self()->ShowFilteredPatchAreas(type);
    SetConfirmPatchAreaButtonEnabled(false);
    pattern->ShowSelectableAreas();
}

void CustomConfiguratorUI_PatchAreaSelectionTab::SetConfirmPatchAreaButtonEnabled(bool isEnabled) {
    confirmPatchAreaBtn->Interactable(isEnabled);
    const LogManArea* area = isEnabled ? LogoManager::Self()->GetSelectedArea() : nullptr;
    selectedAreaName->SetText(area ? NameOfPatchArea(area->tag) : TextOf("PATCH_AREA_HINT"));
    selectedAreaName->SetStyle(area ? "header3" : "hint");
}

void CustomConfiguratorUI_PatchAreaSelectionTab::OnConfirmAreaPatchButtonPressedCallBack() {
    Show(false);
    CustomConfiguratorUIManager::Self()->OnPatchAreaButtonConfirmPressed.Raise();
}

}  // namespace ostrel
