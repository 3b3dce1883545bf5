#include "navigation/start/mode_selection_button_behaviour.h"

#include "central/manager/kit_builder.h"
#include "central/manager/opening.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/text_catalog.h"
#include "navigation/start/main_menu_behaviour.h"
#include "navigation/ui_manager.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/connection.h"
#include "startup/content/probes.h"

namespace ostrel {

namespace {

void ShowConnectionIssue() {
    Tell("CONNECTION_ISSUES", "ASSETBUNDLE_CONNECTION_REQUIRED");
}

}  // namespace

void ModeSelectionButtonBehaviour::OnStart() {
    btn->onClick.AddPersistent(this, [this] { OnClick(); });
    if (mode == Enums::AppMode::UNIFORMS) ShowMissing();
}

void ModeSelectionButtonBehaviour::OnClick() {
    if (mode == Enums::AppMode::CUSTOM) {
        UIManager::Self()->MainMenu->NavigateToPanel(MainMenuBehaviour::MenuPanels::SPORT3D);
    } else if (IKitBuilder::Find()) {
        OpenCatalogue();
    }
}

void ModeSelectionButtonBehaviour::OpenCatalogue() {
    auto* bundles = AssetBundleManager::Self();
    const auto missing = bundles->ABManifestManager().Get2DNotDownloadedBundlesFamilyIDs();
    const bool isOffline = Connection::Self().NetworkMode() == Enums::NetworkModeEnum::OFFLINE;
    if (isOffline && !bundles->ABManifestManager().All2DProductsBundlesDownloaded()) return ShowConnectionIssue();
    Opening::Begin({}, OpenKitBuilder(missing));
}

engine::Routine ModeSelectionButtonBehaviour::OpenKitBuilder(std::vector<std::string> missing) {
    const auto answer = ProbeConnection();
    const bool isConnected = co_await answer;
    if (!missing.empty()) co_return isConnected ? DownloadCatalogue(missing) : ShowConnectionIssue();
    MainMenuBehaviour& menu = *UIManager::Self()->MainMenu;
    menu.NavigateToPanel(MainMenuBehaviour::MenuPanels::KITBUILDER, true);
    menu.CompileKitBuilder({});
}

void ModeSelectionButtonBehaviour::DownloadCatalogue(const std::vector<std::string>& familyIDs) {
    if (m_awaited > 0) return;
    btn->Interactable(false);
    downloadBundlesText->GetObject().SetActive(true);
    fillbar->GetObject().SetActive(true);
    const int requested = static_cast<int>(familyIDs.size());
    m_awaited = requested;
    auto* bundles = AssetBundleManager::Self();
    for (const std::string& family : familyIDs) {
        const auto onAnswered = engine::Guard(this, [this, requested] { OnBundleAnswered(requested); });
        const auto onLoaded = [family, onAnswered](const AssetBundlePtr&) {
            auto* owner = AssetBundleManager::Self();
            owner->UnloadBundle(owner->Get2DProductAssetBundleURLByFamilyID(family), false);
            onAnswered();
        };
        bundles->Get2DProductAssetBundleFromFamilyID(family, onLoaded, onAnswered);
    }
}

void ModeSelectionButtonBehaviour::OnBundleAnswered(int requested) {
    const int missing = AssetBundleManager::Self()->ABManifestManager().AB_2DProductsToDownload();
    fillbar->SetProgress(1 - static_cast<float>(missing) / static_cast<float>(requested));
    downloadBundlesText->SetText(TextOf("DOWNLOADING_BUNDLES") + "\n" + std::to_string(missing));
    if (--m_awaited > 0) return;
    // Also after a failure: the next press asks for what is still missing.
    btn->Interactable(true);
    ShowMissing();
}

void ModeSelectionButtonBehaviour::ShowMissing() {
    auto* bundles = AssetBundleManager::Self();
    // Where nothing can be opened, nothing needs to be fetched.
    const bool isMissing =
        IKitBuilder::Find() && bundles && !bundles->ABManifestManager().All2DProductsBundlesDownloaded();
    loadingCircleBar->SetActive(isMissing);
    downloadBundlesText->GetObject().SetActive(isMissing);
    downloadBundlesText->SetText(TextOf("CLICK_TO_DOWNLOAD_BUNDLES"));
    fillbar->SetProgress(0);
    fillbar->GetObject().SetActive(false);  // an empty track would say nothing
}

}  // namespace ostrel
