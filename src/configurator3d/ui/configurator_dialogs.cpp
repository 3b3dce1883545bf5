// What the interface of the 3D configurator asks and tells.
#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "engine/core/text/text.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "startup/content/services.h"

namespace ostrel {

namespace {

void Ask(const char* message, std::function<void()> onYes) {
    ModalManager::Self()->ShowModal(TextOf("OSTREL_CUSTOM"), TextOf(message), TextOf("YES"), std::move(onYes),
                                    TextOf("NO"), {});
}

}  // namespace

void ShowConfiguratorNotice(const char* title, std::string message) {
    ModalManager::Self()->ShowModal(TextOf(title), std::move(message), TextOf("CONTINUE"));
}

void CustomConfiguratorUIManager::OnCloseConfiguratorButtonPressedCallback() {
    if (_isLoading) return;
    const auto close = [] { CustomConfiguratorManager::Self()->CloseConfigurator(false); };
    if (!CustomConfiguratorManager::Self()->IsTempCustom()) return close();
    Ask("EXIT_CONFIGURATOR_CONFIRM", close);
}

void CustomConfiguratorUIManager::OnVideoButtonPressedCallBack() {
    if (CustomConfiguratorManager::Self()->IsTempCustom())
        return ShowConfiguratorNotice("OSTREL_CUSTOM", TextOf("NEED_TO_SAVE_CUSTOM_VIDEO"));
    Ask("START_RECORD_VIDEO", [] { CustomConfiguratorManager::Self()->OnVideoGeneration.Raise(); });
}

void CustomConfiguratorUIManager::OnShareScreenshotButtonPressedCallback() {
    Ask("SCREENSHOT_SHARE", [] { CustomConfiguratorManager::Self()->OnShareScreenshot.Raise(); });
}

void CustomConfiguratorUIManager::OnBackButtonPressedCallBack() {
    if (std::exchange(dontResetCameraOnExit, false)) return;
    CustomConfiguratorManager::Self()->OnCameraDefaultSelected.Raise();
}

void CustomConfiguratorUIManager::OnDesignButtonInfoDisclaimerPressed(bool needHeroDisclaimer) {
    std::string message =
        engine::Format(TextOf("MODIFIED_DESIGN_FROM_FD_TO_OD"), AppConfig::Self().maxLogosQuantityOnlyFixedDesignRules);
    if (needHeroDisclaimer) message += "\n\n" + TextOf("WARNING_HERO_COLOR_MESSAGE");
    ShowConfiguratorNotice("TOBEIMPLEMENTED_TITLE", std::move(message));
}

void CustomConfiguratorUIManager::OnClickDesignTypeInfo() {
    ShowConfiguratorNotice("DESIGN_TYPE_INFO_TITLE", TextOf("DESIGN_TYPE_INFO_CONTENT"));
}

void CustomConfiguratorUIManager::ShowLogoLimitExceededModal() {
    const auto& configurator = *CustomConfiguratorManager::Self();
    const CustomProductType type = configurator.GetCurrentVisualizedProductType();
    if (type == CustomProductType::NONE) return;
    std::string message = TextOf("MAXIMUM_LOGO_QUANTITY_REACHED_BODY") + "\n\n ";
    if (configurator.GetProductDesignInfo(type) == DesignRules::ONLYFIXED)
        message += TextOf("LIMIT_DESIGN_TYPE_PRODUCT_ONLYFIXED") + "\n\n ";
    message += TextOf("MAXIMUM_LOGO_QUANTITY_REACHED_LOGONUMB") +
               std::to_string(configurator.GetAppliedLogosCount(type)) + "\n" +
               TextOf("MAXIMUM_LOGO_QUANTITY_REACHED_LOGOLIMIT") + std::to_string(configurator.GetLogoLimit(type));
    ShowConfiguratorNotice("MAXIMUM_LOGO_QUANTITY_REACHED_TITLE", std::move(message));
}

void CustomConfiguratorUIManager::CheckForDesignDisclaimerPresence() {
    const auto& configurator = *CustomConfiguratorManager::Self();
    const CustomProductType type = configurator.GetCurrentVisualizedProductType();
    if (type == CustomProductType::NONE || !designDisclaimer) return;
    auto* accounts = IAccounts::Find();
    designDisclaimer->SetActive(accounts && !accounts->IsGuest() &&
                                configurator.GetProductDesignInfo(type) == DesignRules::NONE);
}

}  // namespace ostrel
