#include "configurator3d/ui/custom_configurator_tab_base.h"

#include "configurator3d/ui/custom_configurator_ui_manager.h"

namespace ostrel {

void CustomConfigurator_TabBase::Init() {
    if (backButton) {
        backButton->onClick.RemoveAll();
        backButton->onClick.Add(this, [this] { OnBackButtonPressed(); });
    }
    Show(false);
}

void CustomConfigurator_TabBase::Show(bool show) {
    if (!canvasGroup) canvasGroup = GetObject().GetOrAdd<engine::Group>();
    canvasGroup->SetAll(show ? 1.0f : 0.0f, show, show);
}

bool CustomConfigurator_TabBase::IsActive() const {
    return canvasGroup && canvasGroup->Opacity() == 1;
}

void CustomConfigurator_TabBase::OnBackButtonPressed() {
    if (onBackCallback) onBackCallback();
    auto& root = *CustomConfiguratorUIManager::Self();
    root.OnBackButtonPressed.Raise();
    root.ShowSideTab(sideTabType, false);
}

bool CustomConfigurator_TabBase::OnCancel() {
    if (!IsActive() || !backButton || !backButton->IsUsable()) return false;
    OnBackButtonPressed();
    return true;
}

}  // namespace ostrel
