#include "zoltlib/game/zolt_camera_fader.h"
#include "zoltlib/game/zolt_game_settings.h"
#include "zoltlib/game/zolt_scene_manager.h"
#include "zoltlib/utilities/test_scene.h"

namespace ostrel {
namespace {

using Game = SceneTest;

TEST_F(Game, ScenesChangeAndResetBehindTheFade) {
    std::string story;
    engine::Object& kept = *machine.world.Root().Find("Kept")->AddChild("managers");
    const auto& fader = *kept.Add<ZoltCameraFader>();
    for (const std::string name : {"Showcase", "ShowcaseCurves", "S99_Loading"})
        machine.world.GetScenes().Register(
            name, {[&, name](engine::Object&) { story += name + (fader.curAlpha == 1 ? " dark, " : " seen, "); }});
    auto& scenes = *kept.Add<ZoltSceneManager>();
    auto& settings = *kept.Add<ZoltGameSettings>();
    scenes.useLoadingRoom = true;
    scenes.LoadScene(GAMESCENE::ShowcaseCurves);
    scenes.LoadScene(GAMESCENE::Showcase, true);
    Step(40);
    settings.ResetGame();
    settings.ResetGame();
    Step(20);
    EXPECT_EQ(story, "S99_Loading dark, ShowcaseCurves seen, Showcase dark, ");
    EXPECT_FALSE(fader.hasAlpha());

    kept.AddChild("start")->Add<StartCleanFromThisScene>();
    EXPECT_FALSE(kept.Find("start"));
    EXPECT_TRUE(settings.SetLang("EN"));
    EXPECT_FALSE(settings.SetLang("xx"));
    EXPECT_EQ(CatalogManager::currentLanguage(), CatalogManager::LANGUAGE::en);
    EXPECT_EQ(ZoltGameSettings::VersionText(1, 4, 8830, 25410), "v1.4.20240305.1407");
}

}  // namespace
}  // namespace ostrel
