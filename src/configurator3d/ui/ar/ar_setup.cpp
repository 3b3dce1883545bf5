#include "configurator3d/ui/ar/ar_setup.h"

#include "configurator3d/core/custom_configurator_manager.h"
#include "configurator3d/core/logo_manager.h"
#include "configurator3d/ui/ar/ar_platform.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "engine/platform/pickers.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/dialogs/dialogs.h"

namespace ostrel {

void ARSetup::OnWake() {
    closeAR->onClick.Add(this, &ARSetup::StopAR);
    arScreenshot->onClick.Add(this, [this] { Start(Screenshot()); });
    if (auto* configurator = CustomConfiguratorManager::Self())
        configurator->OnOpenCloseConfigurator.Add(this, [this](bool) { StopAR(); });
}

void ARSetup::OnFrame() {
    placingHint->SetActive(!arManager || !arManager->Placed());
}

void ARSetup::ToggleAR() {
    auto* platform = IArPlatform::Find();
    if (!platform || !platform->IsSupported()) return Tell("OSTREL_CUSTOM", "AR_NOT_SUPPORTED_ON_DEVICE");
    if (arManager) return StopAR();
    OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::AR,
                                       OstrelAnalytics::OstrelAnalyticAction::ARStart);
    PermissionsManager::RequestAccess(Guard(this, [this](bool isGranted) {
        if (isGranted) StartAR();
    }));
}

void ARSetup::StartAR() {
    engine::Log("AR enabled");
    SetOpen(true, true);
    controls->SetActive(true);
    ConfiguratorCameraManager::Self()->StopAutorotate();
    m_wereAreasShown = std::exchange(LogoManager::Self()->showAreeOn3D, false);
    auto& configurator = *CustomConfiguratorManager::Self();
    configurator.RenderSelectedProduct(CustomProductType::NONE);
    configurator.EnableMannequinRenderer(true);
    arManager = engine::Instantiate(*rig, *rigPlace)->Get<ArManager>();
    arManager->Enable(*configurator.customRootPosition, objectScale);
}

void ARSetup::StopAR() {
    if (!arManager) return;
    engine::Log("AR disabled");
    arManager->GetObject().Destroy();
    SetOpen(false, true);
    auto& configurator = *CustomConfiguratorManager::Self();
    LogoManager::Self()->ShowAreasOn3D(m_wereAreasShown && configurator.IsOpen());
    configurator.EnableMannequinRenderer(false);
    configurator.RenderSelectedProduct(configurator.GetCurrentVisualizedProductType());
}

engine::Routine ARSetup::Screenshot() {
    controls->SetActive(false);
    co_await engine::EndOfFrame();
    const auto& configurator = *CustomConfiguratorManager::Self();
    const std::string path = configurator.WriteScreenPicture(ARScreenshotDefaultFileName);
    controls->SetActive(true);
    if (path.empty()) co_return Tell("ERROR_GENERIC", "ERROR_FILE_NOT_EXPORTED");
    engine::Application::Current().GetShareSheet().Share(path, configurator.SubjectForSharing(), "Ostrel Share");
}

}  // namespace ostrel
