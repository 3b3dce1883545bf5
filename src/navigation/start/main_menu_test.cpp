#include <gtest/gtest.h>

#include "central/manager/fake_kit_builder.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/panels/panels.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "foundation/widgets/ui_button.h"
#include "navigation/main_scene.h"
#include "navigation/start/main_menu_behaviour.h"
#include "navigation/start/mode_selection_button_behaviour.h"
#include "navigation/ui_manager.h"
#include "startup/content/connection.h"
#include "startup/content/test_world.h"

namespace ostrel {
namespace {

using Panel = MainMenuBehaviour::MenuPanels;

struct CountingKitBuilder : FakeKitBuilder {
    int opened = 0;
    void CompileBlankKitBuilder(Action onComplete) override { ++opened, onComplete(); }
};

class StartScreen : public testing::Test {
protected:
    StartScreen() {
        RegisterFoundationPanels();
        RegisterNavigationPanels();
        AddFoundationOverlays(world.world);
        world.Configure("V_2", "1");
        Connection::Self().notificationsServiceURL = "http://content/news/%lang%.txt";
        bundles.ABManifestManager().CompareLocalABManifestWithRemote(
            {"", "m1", {{"products2d/fam01.bundle", "h1"}, {"products2d/fam02.bundle", "h2"}}});
        world.scene.AddChild("Downloader")->Add<DownloaderManager>();
        object = &world.interface.AddCanvas(world.scene, "Start");
        menu = engine::Panels::Self().Load<MainMenuBehaviour>("MainMenu", *object);
        world.scene.AddChild("Interface")->Add<UIManager>()->MainMenu = menu;
        world.Run(4);  // the intro
    }
    template <class T>
    T& Find(const std::string& name) {
        return *object->FindDeep(name)->Get<T>();
    }
    bool IsShown(const std::string& name) { return object->FindDeep(name)->IsActive(); }

    StartUpWorld world;
    AssetBundleManager& bundles = world.Add<AssetBundleManager>();
    engine::Object* object = nullptr;
    MainMenuBehaviour* menu = nullptr;
};

TEST_F(StartScreen, ANavigationDuringAFadeCompletesTheOneBefore) {
    std::string steps;
    const auto note = [&steps](char step) { return [&steps, step] { steps += step; }; };
    menu->NavigateToPanel(Panel::MODESELECTION, false, note('a'));
    world.Run(1);
    menu->NavigateToPanel(Panel::SPORT3D, false, note('c'), note('b'));
    world.Run(0.05);
    menu->NavigateToPanel(Panel::SETTINGS, false, note('e'), note('d'));
    EXPECT_EQ(steps, "abc");
    world.Run(1);
    EXPECT_EQ(steps, "abcde");
    EXPECT_EQ(menu->GetCurrentPanel(), Panel::SETTINGS);
    EXPECT_TRUE(IsShown("panel5"));
    EXPECT_FALSE(IsShown("panel1") || IsShown("panel2"));

    menu->NavigateToPanel(Panel::NONE);
    world.Run(1);
    EXPECT_FALSE(IsShown("panel5"));
    menu->GoToMainMenu();
    world.Run(1);
    EXPECT_TRUE(IsShown("panel5")) << "back to what was shown before";
}

TEST_F(StartScreen, AnErrorPageIsNoNews) {
    world.pages["/news/en.txt"] = "<notification id=\"n\" title=\"Hello\" priority=\"0\">\nText\n</notification>\n";
    menu->NavigateToPanel(Panel::MODESELECTION);
    world.Run(1);
    EXPECT_EQ(Find<engine::Badge>("notificationsNumber").Text(), "1");
    world.pages.erase("/news/en.txt");
    menu->OnModeSelectionPanelOpen();
    world.Run(1);
    EXPECT_EQ(Find<engine::Badge>("notificationsNumber").Text(), "0");
    menu->ShowNotificationsWindow();
    engine::Object& dialogs = ModalManager::Self()->AboveAll().GetObject();
    EXPECT_TRUE(dialogs.FindDeep("newsPanel")->IsActiveInHierarchy()) << "the list before is kept";
}

TEST_F(StartScreen, AFailedDownloadLeavesTheKitBuildersButtonUsable) {
    CountingKitBuilder kitBuilder;
    auto* mode = object->FindDeep("loadingCircleBar")->GetInParents<ModeSelectionButtonBehaviour>();
    auto& button = *mode->GetObject().FindDeep("btn")->Get<UI_ButtonBase>();
    const auto serve = [this](const std::string& name) {
        world.pages["/pkgs//" + Connection::Self().CurrentDatabaseVersion + "/AB_ANDROID/" + name] =
            engine::WriteBundle(name, {});
    };
    const auto press = [&] {
        button.Click();
        for (int i = 0; i < 300; ++i) {
            world.Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(bundles.IsBusy() ? 1 : 0));
        }
    };
    Connection::Self().SetNetworkMode(Enums::NetworkModeEnum::ONLINE);
    serve("products2d/fam01.bundle");
    press();
    EXPECT_TRUE(button.IsInteractable()) << "one of two families failed";
    EXPECT_FALSE(bundles.ABManifestManager().All2DProductsBundlesDownloaded());
    serve("products2d/fam02.bundle");
    press();
    EXPECT_TRUE(bundles.ABManifestManager().All2DProductsBundlesDownloaded());
    EXPECT_EQ(kitBuilder.opened, 0) << "the next press opens it";
    press();
    EXPECT_EQ(kitBuilder.opened, 1);
    EXPECT_EQ(menu->GetCurrentPanel(), Panel::KITBUILDER);
}

TEST(UIManager, FingersGetMoreRoomOnDenseScreens) {
    EXPECT_EQ(UIManager::GetDragThreshold(10, 480), 30);
    EXPECT_EQ(UIManager::GetDragThreshold(10, 120), 10);
    EXPECT_EQ(UIManager::GetDragThreshold(10, INFINITY), 10);
}

}  // namespace
}  // namespace ostrel
