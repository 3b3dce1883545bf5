#include "program/scenes.h"

#include "accounts/sync/cloud_sync_manager.h"
#include "accounts/sync/modal_conflict.h"
#include "accounts/users/ostrel_user_manager.h"
#include "accounts/users/user_menu_behaviour.h"
#include "accounts/workflow/workflow_manager.h"
#include "central/manager/fixable_save_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/kit_screenshots.h"
#include "central/outdated/outdated_manager.h"
#include "configurator2d/configurator_2d_panels.h"
#include "devtools/mode/dev_mode_manager.h"
#include "engine/core/scenes.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/analytics/web_request_analytics.h"
#include "foundation/analytics/web_view_analytics.h"
#include "foundation/configuration/configuration_manager.h"
#include "foundation/log_manager.h"
#include "foundation/utilities/android_permission_controller.h"
#include "kitbuilder/kit_builder_panels.h"
#include "logos/browser/logo_browser_manager.h"
#include "logos/library/logo_services.h"
#include "navigation/main_scene.h"
#include "patches/editor/patch_editor.h"
#include "patches/rules/club_shop_patch_manager.h"
#include "prices/price_manager.h"
#include "refdata/reference_data.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/downloader_manager.h"
#include "startup/launch/loader.h"
#include "startup/launch/loading_screen_behaviour.h"

namespace ostrel {

namespace {

template <class Manager>
Manager& AddManager(engine::Object& scene, const char* name) {
    return *scene.AddChild(name)->Add<Manager>();
}

// They stay when the main scene comes.
void AddManagers(engine::Object& scene) {
    engine::World::Current().GetScenes().Keep(AddManager<LogManager>(scene, "Log").GetObject());
    AddManager<ConfigurationManager>(scene, "Configuration");
    engine::Object& analytics = *scene.AddChild("Analytics");
    analytics.Add<WebRequestAnalytics>();
    analytics.Add<WebViewAnalytics>();
    engine::World::Current().GetScenes().Keep(analytics);
    AddManager<AndroidPermissionController>(scene, "Permissions");
    AddManager<AssetBundleManager>(scene, "Bundles");
    AddManager<DownloaderManager>(scene, "Downloader").DownloadDatabases =
        DatabaseDictionariesHelper::ReferenceTables();
    AddReferenceManagers(scene);
    AddManager<OstrelUserManager>(scene, "Accounts");
    AddManager<WorkflowManager>(scene, "Workflow");
    AddManager<CloudSyncManager>(scene, "Synchronisation");
    AddManager<GameplayManager>(scene, "Saves");
    AddManager<OutdatedManager>(scene, "Outdated designs");
    AddManager<FixableSaveManager>(scene, "Repair");
    AddManager<ClubShopPatchManager>(scene, "Patches");
    AddManager<ProductScreenshotQueue>(scene, "Product pictures");
    AddManager<PriceManager>(scene, "Prices");
    AddLogoManagers(scene);
    AddManager<Loader>(scene, "Loader");
}

}  // namespace

void RegisterScenes(engine::Interface& interface) {
    engine::Panels::Self().AddComponent<LoadingScreenBehaviour>("LoadingScreenBehaviour");
    RegisterAccountPanels();
    RegisterConfigurator2DPanels();
    RegisterDeveloperPanels();
    RegisterKitBuilderPanels();
    RegisterLogoBrowserPanels();
    RegisterNavigationPanels();
    RegisterPatchPanels();
    RegisterSyncPanels();
    const auto panel = [&interface](const char* name) {
        return [&interface, name](engine::Object& scene) {
            engine::Panels::Self().Load(name, interface.AddCanvas(scene, "Canvas"));
        };
    };
    engine::Scenes& scenes = interface.GetWorld().GetScenes();
    scenes.Register("Loader", {AddManagers, panel("LoadingScreen")});
    const auto conflicts = [&interface](engine::Object& scene) {
        constexpr int kAboveAllScreens = 900;
        engine::Panels::Self().Load("ConflictDialog", interface.AddCanvas(scene, "Conflicts", kAboveAllScreens));
    };
    // It reports the start, for which the configuration must be there.
    const auto reports = [](engine::Object& scene) { AddManager<OstrelAnalytics>(scene, "Reports"); };
    const auto screens = [&interface](engine::Object& scene) { AddMainScene(interface, scene); };
    scenes.Register("Main", {reports, screens, AddDeveloperMode, conflicts});
}

}  // namespace ostrel
