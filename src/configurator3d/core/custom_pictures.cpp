// Pictures and films of the edited custom: those stored with it, and those to share.
#include "central/manager/gameplay_manager.h"
#include "configurator3d/core/custom_configurator_manager.h"
#include "configurator3d/core/logo_manager.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/render_target.h"
#include "engine/platform/application.h"
#include "engine/platform/pickers.h"
#include "engine/ui/interface.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "refdata/custom_metadata.h"
#include "refdata/database_dictionaries_helper.h"

namespace ostrel {

using engine::Format;
using engine::LogError;
using engine::MemberName;

namespace {

using enum ScreenshotPosition;
const std::vector<ScreenshotPosition> kAllSides{FRONT, BACK, SIDE, OTHERSIDE};
const std::vector<ScreenshotPosition> kSidesOfSocks{FRONT, BACK, SIDE};

// Whose picture it is; NONE: of the complete uniform.
std::optional<CustomProductType> ProductOf(ScreenshotType type) {
    using enum ScreenshotType;
    switch (type) {
        case SHIRTNORMAL:
        case SHIRTMEDIUM:
        case SHIRTTOP:
        case SHIRTLONG:
        case SHIRTVERYLONG:
            return CustomProductType::SHIRT;
        case SHORTSNORMAL:
        case SHORTSMEDIUM:
        case SHORTSTOP:
        case SHORTSLONG:
            return CustomProductType::SHORTS;
        case SOCKSNORMAL:
            return CustomProductType::SOCKS;
        case COMPLETE:
        case COMPLETE_TOP:
        case COMPLETE_BOTTOM:
            return CustomProductType::NONE;
    }
    return std::nullopt;
}

}  // namespace

void CustomConfiguratorManager::TakeScreenshots(Action onComplete) {
    EndBlinks();
    auto& logos = *LogoManager::Self();
    logos.ShowAreasOn3D(false);
    logos.RenderAll();
    RenderSelectedProduct(CustomProductType::NONE);
    const bool hasSeveral =
        std::ranges::count_if(kCustomProducts, [&](auto type) { return HasProductTypeAssigned(type); }) > 1;
    if (hasSeveral)
        TakeCompleteCustomScreenshots();
    else
        CleanScreenshots(CustomProductType::NONE);
    for (const CustomProductType type : kCustomProducts) {
        RenderSelectedProduct(type);
        const CustomMetadataPtr product = HasProductTypeAssigned(type) ? GetCurrentCustomMetadata(type) : nullptr;
        if (product)
            TakeProductScreenshots(product->screenshottype,
                                   type == CustomProductType::SOCKS ? kSidesOfSocks : kAllSides);
        else
            CleanScreenshots(type);
    }
    RenderSelectedProduct(currentVisualizedProductType);
    if (onComplete) onComplete();
}

void CustomConfiguratorManager::TakeCompleteCustomScreenshots() {
    const SavedataCustom& custom = *currentEditingCustom;
    ScreenshotType type = ScreenshotType::COMPLETE;
    if (!custom.HasProductShirt()) {
        type = ScreenshotType::COMPLETE_BOTTOM;
    } else if (!custom.HasProductSocks()) {
        const CustomMetadataPtr shorts = GetCurrentCustomMetadata(CustomProductType::SHORTS);
        const bool areLong = shorts && shorts->screenshottype == ScreenshotType::SHORTSLONG;
        if (!areLong) type = ScreenshotType::COMPLETE_TOP;
    }
    TakeProductScreenshots(type, kAllSides);
}

void CustomConfiguratorManager::TakeProductScreenshots(ScreenshotType type, const ScreenshotPositions& positions) {
    const auto& config = AppConfig::Self();
    const CustomBundle bundle = currentEditingCustom->GetBundle();
    auto& saves = *GameplayManager::Self();
    const auto team = bundle ? saves.CurrentSavedata().GetTeamByCustomBundleID(bundle->ID) : nullptr;
    const auto product = ProductOf(type);
    for (const ScreenshotPosition position : positions) {
        const std::string png = ConfiguratorCameraManager::Self()->TakeProductScreenshot(
            type, position, config.screenshotExportResolutionWidth_Custom,
            config.screenshotExportResolutionHeight_Custom);
        if (png.empty()) continue;  // without a device the pictures of before stay
        const auto onSaved = [custom = currentEditingCustom, product, position, type](const std::string& name) {
            if (!product)
                LogError(Format("Screenshots type {0} not supported", MemberName(type)));
            else if (*product == CustomProductType::NONE)
                custom->SetCompleteScreenshotName(position, name);
            else
                custom->SetScreenshotName(*product, position, name);
        };
        saves.SaveCustomScreenshot(png, currentEditingCustom, team, type, position, onSaved);
    }
}

// Of a product that the custom has no more; NONE: of the complete uniform.
void CustomConfiguratorManager::CleanScreenshots(CustomProductType type) {
    SavedataCustom& custom = *currentEditingCustom;
    const CustomBundle bundle = custom.GetBundle();
    const bool isComplete = type == CustomProductType::NONE;
    for (const ScreenshotPosition position : type == CustomProductType::SOCKS ? kSidesOfSocks : kAllSides) {
        const std::string name =
            isComplete ? custom.GetCompleteScreenshotName(position) : custom.GetScreenshotName(type, position);
        if (name.empty()) continue;
        if (bundle && !bundle->IsScreenshotNameInMoreCustom(name))
            GameplayManager::Self()->DeleteFileFromCustom(bundle, currentEditingCustom, name);
        if (isComplete)
            custom.SetCompleteScreenshotName(position, {});
        else
            custom.SetScreenshotName(type, position, {});
    }
}

// --- sharing

engine::Routine CustomConfiguratorManager::GetConfiguratorScreenshot(PathAction onComplete) {
    co_await engine::EndOfFrame();
    auto& interface = engine::Interface::Of(GetWorld());
    engine::SceneView::FinishAll();
    engine::RenderTarget target(interface.Screen().x, interface.Screen().y);
    target.Clear(engine::kWhite);
    interface.Draw(&target);
    const std::string path =
        engine::JoinPath(engine::Application::Current().FilesFolder(), ConfiguratorScreenshotDefaultFileName);
    const auto written = engine::WriteFileAtomically(path, engine::EncodePng(target.ReadBack()));
    if (!written) LogError(written.message);
    if (written) onComplete(path);
}

void CustomConfiguratorManager::ShareScreenshotsCallback() {
    Start(GetConfiguratorScreenshot([](const std::string& path) {
        engine::Application::Current().GetShareSheet().Share(path, "New Ostrel creation screenshot", "Ostrel Share");
    }));
    OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::Share,
                                       OstrelAnalytics::OstrelAnalyticAction::ScreenshotGenerated,
                                       GetCurrentCustomString());
}

void CustomConfiguratorManager::GenerateVideo() {
    if (isGeneratingVideo) return;
    auto& cameras = *ConfiguratorCameraManager::Self();
    cameras.SetDefaultMannequinRotation(false);
    EndBlinks();
    RenderSelectedProduct(CustomProductType::NONE);
    EnableMannequinRenderer(true);
    isGeneratingVideo = true;
    cameras.RecordVideo([this](const std::string& path) { OnVideoComplete(path); });
}

void CustomConfiguratorManager::OnVideoComplete(const std::string& path) {
    RenderSelectedProduct(currentVisualizedProductType);
    EnableMannequinRenderer(false);
    isGeneratingVideo = false;
    if (path.empty())
        return ModalManager::Self()->ShowModal(TextOf("OSTREL_CUSTOM"), TextOf("SHARE_VIDEO_ERROR"),
                                               TextOf("CONTINUE"));
    const CustomBundle bundle = currentEditingCustom->GetBundle();
    const auto team = bundle ? GameplayManager::Self()->CurrentSavedata().GetTeamByCustomBundleID(bundle->ID) : nullptr;
    engine::Application::Current().GetShareSheet().Share(
        path, engine::Trim("Custom Design " + (team ? team->Name : std::string())), "Ostrel Share");
    OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::Share,
                                       OstrelAnalytics::OstrelAnalyticAction::VideoGenerated, GetCurrentCustomString());
}

std::string CustomConfiguratorManager::GetCurrentCustomString() const {
    const SavedataCustom& custom = *currentEditingCustom;
    std::vector<std::string> parts;
    const auto add = [&](CustomProductType type, const char* label) {
        const CustomMetadataPtr product = HasProductTypeAssigned(type) ? GetCurrentCustomMetadata(type) : nullptr;
        if (!product) return;
        std::string part = label + product->productDisplayName;
        if (type != CustomProductType::SHORTS && custom.HasTemplate(type))
            if (const auto* row = DatabaseDictionariesHelper::TemplatesDictionary().Find(custom.GetTemplateID(type)))
                part += "/" + row->TemplateText;
        parts.push_back(std::move(part));
    };
    add(CustomProductType::SHIRT, "Shirt: ");
    add(CustomProductType::SHORTS, "Shorts: ");
    add(CustomProductType::SOCKS, "Socks: ");
    return engine::Join(parts, " - ");
}

}  // namespace ostrel
