#include "foundation/dialogs/loading_panel.h"

#include "engine/core/log.h"
#include "foundation/log_manager.h"
#include "foundation/text_catalog.h"

namespace ostrel {

void LoadingPanelBehaviour::Show(std::string_view titleKey, std::optional<engine::Colour> colour, std::string info) {
    background->SetColour(colour.value_or(defaultColor));
    UpdateTitle(TextOf(titleKey));
    UpdateAdditionalInfo(std::move(info));
    GetObject().SetActive(true);
}

void LoadingPanelBehaviour::Hide() {
    GetObject().SetActive(false);
}

void LoadingPanelBehaviour::UpdateTitle(std::string text) {
    loadingText->SetText(std::move(text));
}

void LoadingPanelBehaviour::UpdateAdditionalInfo(std::string text) {
    loadingAdditionalInfoText->GetObject().SetActive(!text.empty());
    loadingAdditionalInfoText->SetText(std::move(text));
}

void LoadingPanel::OnWake() {
    GetObject().SetActive(false);
}

void LoadingPanel::Show() {
    if (!GetObject().IsActive()) {
        mark->SetActive(false);
        GetObject().SetActive(true);
        const auto show = [this] { mark->SetActive(true); };
        GetWorld().GetTweens().Play(engine::Tween::Delay(kUnseenWait, show).Of(this).On(&mark));
    }
    if (LogManager::Self().LogShowHideLoadingPanel) engine::Log("Loading Panel - Show");
}

void LoadingPanel::Hide() {
    GetObject().SetActive(false);
    if (LogManager::Self().LogShowHideLoadingPanel) engine::Log("Loading Panel - Hide");
}

}  // namespace ostrel
