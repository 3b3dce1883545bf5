#include "engine/scene/scene_settings.h"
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

    story.clear();
    scenes.useLoadingRoom = false;
    scenes.LoadScene(GAMESCENE::ShowcaseCurves);
    Step(2);
    settings.ResetGame();  // overtakes the change
    Step(25);
    EXPECT_EQ(story, "ShowcaseCurves dark, Showcase dark, ");
    EXPECT_FALSE(scenes.isChangingScene || fader.hasAlpha());

    kept.AddChild("start")->Add<StartCleanFromThisScene>();
    EXPECT_FALSE(kept.Find("start"));
    kept.AddChild("second")->Add<ZoltGameSettings>();
    EXPECT_FALSE(kept.Find("second"));
    EXPECT_EQ(ZoltGameSettings::Self(), &settings);
    EXPECT_TRUE(settings.SetLang("EN"));
    EXPECT_FALSE(settings.SetLang("xx"));
    EXPECT_EQ(CatalogManager::currentLanguage(), CatalogManager::LANGUAGE::en);
    EXPECT_EQ(ZoltGameSettings::VersionText(1, 4, 8830, 25410), "v1.4.20240305.1407");
    EXPECT_EQ(ZoltGameSettings::VersionText(0, 1, 0, 0), "v0.1.20000101.0000");
    EXPECT_TRUE(settings.GetVersionNumber().starts_with("v"));
    settings.SetFogMode(ZoltGameSettings::FogMode::Game);
    settings.SetFogMode(ZoltGameSettings::FogMode::None);
    const auto& scene = *engine::SceneSettings::Self();
    EXPECT_TRUE(!scene.HasFog() && scene.FogColour() == engine::Colour(0.5f, 0.5f, 0.5f, 1));
    bool hasQuit = false;
    machine.application.quit = [&] { hasQuit = true; };
    settings.QuitGame();
    EXPECT_TRUE(hasQuit);
}

TEST_F(Game, AFadeIsTurnedRoundWhereItStands) {
    auto& fader = *Node("eye").Add<ZoltCameraFader>();
    int calls = 0;
    fader.FadeIn([&] { ++calls; });
    EXPECT_EQ(calls, 1) << "there is nothing to uncover";
    fader.FadeOut(1, engine::Colour(1, 0, 0, 1), [&] { calls += 100; });
    Step(2);
    fader.FadeIn(1, engine::kWhite, [&] { ++calls; });
    Step(2);
    EXPECT_NEAR(fader.curAlpha, 0.25, 1e-4);
    EXPECT_EQ(fader.curFadeColor.r, 1);
    EXPECT_EQ(fader.curFadeColor.g, 0);
    Step(2);
    EXPECT_TRUE(calls == 2 && !fader.hasAlpha());
}

}  // namespace
}  // namespace ostrel
