#include "navigation/start/sport_button_behaviour.h"

#include "engine/core/text/text.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/text_catalog.h"
#include "navigation/start/main_menu_behaviour.h"
#include "navigation/ui_manager.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/connection.h"

namespace ostrel {

namespace {

struct Look {
    const char* icon;
    const char* colour;
};
Look LookOf(SportButtonBehaviour::SportButtonStatus status) {
    switch (status) {
        case SportButtonBehaviour::SportButtonStatus::UPDATING:
            return {"sync", "accent"};
        case SportButtonBehaviour::SportButtonStatus::FAILED:
            return {"alert", "bad"};
        default:
            return {"download", "ink"};
    }
}

}  // namespace

void SportButtonBehaviour::Compile(OstrelSport sport) {
    MySport = sport;
    const std::string name = engine::MemberName(sport);
    text->SetText(engine::ToUpper(TextOf(name)));
    picture->Show("sport_" + name, "filler_shirt_front");
    buttonComponent->onClick.AddPersistent(this, [this] { OnButtonPressed(); });
    auto& manifest = AssetBundleManager::Self()->ABManifestManager();
    const bool isComplete =
        manifest.AB_3DProductsInSport_NotDownloadedCount(sport) <= 0 && manifest.AB_3DTemplateIcons_Downloaded();
    SetStatus(isComplete ? SportButtonStatus::AVAILABLE : SportButtonStatus::NEEDUPDATE);
}

void SportButtonBehaviour::SetStatus(SportButtonStatus status) {
    _currentstatus = status;
    const bool isAvailable = status == SportButtonStatus::AVAILABLE;
    const engine::Theme& theme = engine::Theme::Self();
    text->SetColour(theme.GetColour(isAvailable ? "ink" : "slate"));
    auto* image = picture->Get<engine::Image>();
    image->SetGrey(isAvailable ? 0.0f : 1.0f);
    pictureGroup->FadeTo(isAvailable ? 1.0f : 0.45f, transitionTime);
    fill->GetObject().SetActive(status == SportButtonStatus::UPDATING);
    fill->SetProgress(0);
    statusMark->SetActive(!isAvailable);
    const Look look = LookOf(status);
    statusIcon->SetName(look.icon);
    statusIcon->SetColour(theme.GetColour(look.colour));
    statusMessage->SetText(status == SportButtonStatus::FAILED ? TextOf("DOWNLOAD_RETRY_SPORT") : std::string());
}

void SportButtonBehaviour::OnButtonPressed() {
    DownloadOrOpenSport();
}

void SportButtonBehaviour::DownloadOrOpenSport() {
    const auto missing = AssetBundleManager::Self()->ABManifestManager().Get3DNotDownloadedBundlesInSport(MySport);
    if (missing.empty()) return Open();
    if (Connection::Self().NetworkMode() == Enums::NetworkModeEnum::OFFLINE)
        return Tell("CONNECTION_ISSUES", "ASSETBUNDLE_CONNECTION_REQUIRED");
    Download(missing);
}

void SportButtonBehaviour::Open() {
    using Analytics = OstrelAnalytics;
    SetStatus(SportButtonStatus::AVAILABLE);
    UIManager::Self()->MainMenu->CompileSportProducts(MySport, [sport = MySport] {
        const std::string name = engine::MemberName(sport);
        Analytics::SendAnalyticEvent(Analytics::OstrelAnalyticCategory::CustomProducts,
                                     Analytics::OstrelAnalyticAction::SportSelection, name.substr(0, name.find('_')));
        UIManager::Self()->MainMenu->NavigateToPanel(MainMenuBehaviour::MenuPanels::PRODUCTS3D);
    });
}

void SportButtonBehaviour::Download(const std::vector<std::string>& missing) {
    downloadFailed = false;
    SetStatus(SportButtonStatus::UPDATING);
    buttonComponent->Interactable(false);
    const engine::Owner download = m_download.Begin();
    const int requested = static_cast<int>(missing.size());
    for (const std::string& name : missing) {
        const auto count = engine::Guard(download, [this, requested] { OnBundleLoaded(requested); });
        const auto onLoaded = [name, count](const AssetBundlePtr&) {
            auto* bundles = AssetBundleManager::Self();
            bundles->UnloadBundle(bundles->Get3DProductAssetBundleURLByBundleName(name), false);
            count();
        };
        const auto onFailed = [this] {
            downloadFailed = true;
            buttonComponent->Interactable(true);
            SetStatus(SportButtonStatus::FAILED);
        };
        AssetBundleManager::Self()->Get3DProductAssetBundleByBundleName(name, onLoaded,
                                                                        engine::Guard(download, onFailed));
    }
}

void SportButtonBehaviour::OnBundleLoaded(int requested) {
    if (downloadFailed) return;
    const int remaining =
        std::max(0, AssetBundleManager::Self()->ABManifestManager().AB_3DProductsInSport_NotDownloadedCount(MySport));
    const float progress = static_cast<float>(requested - remaining) / static_cast<float>(requested);
    const auto get = [this] { return fill->Progress(); };
    const auto set = [this](const float& value) { fill->SetProgress(value); };
    GetWorld().GetTweens().Play(engine::Tween::To<float>(get, set, progress, transitionTime).Of(this).On(fill.Get()));
    if (remaining > 0) return;
    buttonComponent->Interactable(true);
    SetStatus(SportButtonStatus::AVAILABLE);
}

}  // namespace ostrel
