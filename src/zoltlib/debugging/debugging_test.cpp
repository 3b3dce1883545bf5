/*
 * Tests of the debug tools in a simulated scene: the console, the time scale manager, two frame
 * rate counters and two screenshot takers. Each test adds its tools to the scene, drives them by
 * key presses, commands or direct calls, and steps frames before it looks at the labels, the clock
 * or the files. The steps matter, because the console makes its labels late in a frame and the
 * list of screenshots is worked off frames apart.
 */
#include "engine/core/files/files.h"
#include "engine/ui/panels/panels.h"
#include "zoltlib/debugging/screen_shotters.h"
#include "zoltlib/debugging/zolt_console.h"
#include "zoltlib/debugging/zolt_fps_counter.h"
#include "zoltlib/debugging/zolt_time_scale_manager.h"
#include "zoltlib/utilities/test_scene.h"

namespace ostrel {
namespace {

using Debugging = SceneTest;
using testing::HasSubstr;

// Runs the commands one by one and compares the last line shown after each. The order counts: the
// later checks on line count and command history build on the ten commands given before.
TEST_F(Debugging, TheConsoleAnswersAndKeepsItsLastLines) {
    // The constructor sets the fields before OnWake runs, which would otherwise destroy the
    // console for want of worksInBuild. A buffer of 3 makes the trimming visible after a few
    // commands.
    struct WorkingConsole : ZoltConsole {
        WorkingConsole() { worksInBuild = true, buffer = 3; }
    };
    engine::Panels::Self().AddComponent<WorkingConsole>("ZoltConsole");
    auto& console =
        *engine::Panels::Self().Load<ZoltConsole>("ZoltConsole", machine.interface.AddCanvas(machine.scene, "canvas"));
    Press(engine::Key::Backslash);
    const engine::Object& lines = console.GetObject().GetInChildren<engine::ScrollView>()->Content();
    // Each pair is a command and a part of its answer. Out of range values show the clamping: 99
    // becomes font size 70, height 100 becomes 80, and a time scale of -1 becomes 0.01. "help me"
    // still counts as help, since only the first word picks the command.
    for (const auto& [command, answer] : {std::pair{"fontsize 99", "size: 70"},
                                          {"fontsize", "Current console font size: 70"},
                                          {"height x", "needs NUMERIC"},
                                          {"stacktrace 7", "True"},
                                          {"help me", "quit/exit"},
                                          {"restart", "cannot start itself"},
                                          {"<b>", "Unknown command: \"<b>\""},
                                          {"height 100", "Console height% : 80"},
                                          {"savelog", "/files/Logs/log_"},
                                          {"timescale -1", "0.01"}}) {
        console.ExecuteCommand(command);
        // Warnings are hidden by default, so this line must not take the place of the answer as
        // the last one.
        engine::LogWarning("not shown");
        Step();
        EXPECT_THAT(lines.Child(lines.ChildCount() - 1)->Get<engine::Label>()->ShownText(), HasSubstr(answer));
    }
    // Far more than three lines were logged, yet only the newest three keep a label.
    EXPECT_EQ(lines.ChildCount(), 3);
    // After the tenth command the index stands at 10, one past the newest. The first Up recalls
    // entry 9, "timescale -1", and the second entry 8, "savelog".
    Press(engine::Key::Up);
    Press(engine::Key::Up);
    EXPECT_EQ(console.GetObject().GetInChildren<engine::InputField>()->Text(), "savelog");

    machine.interface.SetScreen(640, 480);
    Step();
    EXPECT_THAT(lines.Child(lines.ChildCount() - 1)->Get<engine::Label>()->ShownText(),
                HasSubstr("RESOLUTION CHANGED"));

    // The engine's log is written before the console's level filter, so a hidden warning still
    // arrives there.
    ZoltConsole::Log(engine::LogLevel::Warning, "to the log alone", true);
    EXPECT_TRUE(Logged("to the log alone"));
    console.ExecuteCommand("cls");
    // Clearing waits two frames, hence three steps. The echo of the command itself is gone by then
    // too.
    Step(3);
    EXPECT_EQ(lines.ChildCount(), 0);
    bool hasQuit = false;
    machine.application.quit = [&] { hasQuit = true; };
    console.ExecuteCommand("quit");
    EXPECT_TRUE(hasQuit);
    console.ExecuteCommand("close");
    Step(3);
    EXPECT_FALSE(console.isShown());
    const int linesBefore = lines.ChildCount();
    console.ExecuteCommand("help");  // closed, it does nothing
    Step();
    EXPECT_EQ(lines.ChildCount(), linesBefore);
}

TEST_F(Debugging, NoneStaysWhereItIsNotWanted) {
    engine::Object& owner = machine.interface.AddCanvas(machine.scene, "canvas");
    // Adds a tool and tells whether it removed itself: the reference turns null once its component
    // is destroyed. The type_identity argument only carries the type, as a lambda's template
    // parameter is awkward to name in a call.
    const auto goes = [&]<class Tool>(std::type_identity<Tool>, auto setUp) {
        const engine::Ref tool = &Add<Tool>(owner, setUp);
        Step(2);
        return !tool;
    };
    const auto asItIs = [](auto&) {};
    const auto notInABuild = [](auto& counter) { counter.worksInBuild = false; };
    EXPECT_TRUE(goes(std::type_identity<ZoltTimeScaleManager>(), asItIs));
    EXPECT_TRUE(goes(std::type_identity<ZoltMobileScreenShotter>(), asItIs));
    EXPECT_TRUE(goes(std::type_identity<ScreenShotterWithAlpha>(), asItIs));
    EXPECT_TRUE(goes(std::type_identity<ZoltFpsCounter>(), asItIs)) << "there is no camera";
    owner.Add<engine::SceneCamera>();
    EXPECT_TRUE(goes(std::type_identity<ZoltFpsCounter>(), [&](auto& counter) { counter.playerCamera = &owner; }));
    EXPECT_TRUE(goes(std::type_identity<ZoltFpsCounter_canvas>(), notInABuild));
    // The one tool here that must stay, so the test would also notice if `goes` gave true for
    // everything.
    EXPECT_FALSE(goes(std::type_identity<ZoltFpsCounter_canvas>(), asItIs));
    engine::Panels::Self().AddComponent<ZoltConsole>("ZoltConsole");
    // With worksInBuild at its default of false, the console destroys its object in OnWake before
    // it registers itself. Self() is therefore null, and the static Log below has to cope with
    // that.
    engine::Panels::Self().Load("ZoltConsole", owner);
    Step();
    EXPECT_FALSE(ZoltConsole::Self());
    ZoltConsole::Log({}, "heard by nobody");
}

TEST_F(Debugging, KeysChangeTheSpeedOfTheGame) {
    engine::Object& owner = machine.interface.AddCanvas(machine.scene, "canvas");
    auto& speed = Add<ZoltTimeScaleManager>(owner, [](auto& manager) { manager.worksInBuild = true; });
    // An inactive label counts as empty text, so "" means that nothing is displayed, whatever text
    // the label still holds.
    const auto shown = [&] {
        const auto* label = owner.GetInChildren<engine::Label>();
        return label->IsActive() ? label->Text() : "";
    };
    Step();
    EXPECT_EQ(shown(), "");
    // Three presses are expected to give 8, as doubling does: 2, 4, 8.
    for (int i = 0; i < 3; ++i) Press(engine::Key::Plus);
    EXPECT_EQ(shown(), ">> x 8");
    EXPECT_EQ(machine.world.GetClock().TimeScale(), 8);
    // Slow speeds are expected as fractions, 0.3 as 1/3, and the extremes 1000 and 0 are expected
    // to end at 100 and 1/100.
    for (const auto& [factor, text] : {std::pair{0.3f, ">|| x 1/3"}, {1000.0f, ">> x 100"}, {0.0f, ">|| x 1/100"}}) {
        speed.SetSpeed(factor);
        Step();
        EXPECT_EQ(shown(), text);
    }
    Press(engine::Key::Multiply);
    EXPECT_EQ(shown(), "");
}

TEST_F(Debugging, CountersShowAtTheirKey) {
    engine::Object &eye = Node("eye"), &counters = Node("counters");
    eye.Add<engine::SceneCamera>();
    counters.Add<ZoltFpsCounter>();
    counters.Add<ZoltFpsCounter_canvas>();
    Press(engine::Key::F);
    Step(8);
    EXPECT_THAT(counters.GetInChildren<engine::Label>()->Text(), testing::StartsWith("FPS: <color=red>"));
    EXPECT_EQ(eye.GetInChildren<engine::TextMesh>()->Text(), counters.GetInChildren<engine::Label>()->Text());

    const auto& canvas = *counters.Get<ZoltFpsCounter_canvas>();
    for (const auto& [rate, colours] : {std::pair{50, "=yellow>"}, {100, "=lime>"}}) {
        // Three simulated seconds at either rate: 150 steps of 0.02 s, then 300 steps of 0.01 s.
        // That gives the averaged value time to settle within 1 of the rate.
        Step(3 * rate, 1.0 / rate);
        EXPECT_NEAR(canvas.fps, rate, 1);
        EXPECT_THAT(counters.GetInChildren<engine::Label>()->Text(),
                    testing::StartsWith(std::string("FPS: <color") + colours));
    }
}

TEST_F(Debugging, ScreenshotsGoBelowTheDataFolder) {
    machine.interface.SetScreen(32, 20);
    engine::Object& eye = Node("eye");
    eye.Add<engine::SceneCamera>();
    auto& shotter = *eye.Add<ZoltMobileScreenShotter>();
    auto& single = *eye.Add<ScreenShotterWithAlpha>();
    // Must be set before the first step, because OnStart removes both components without it.
    shotter.worksInBuild = single.worksInBuild = true;
    // The second entry has no width, so it yields an empty picture and no file, and the list goes
    // on to the third.
    shotter.ScreenShotsList = {{.filename = "shot", .fixedResolution = {8, 6}},
                               {.filename = "none", .fixedResolution = {0, 6}},
                               {.filename = "wide", .resMode = RESOLUTIONMODE::AspectRatio}};
    shotter.CMD_MAKESCREENSHOTSLIST();
    // Three entries, three frames apart, need nine frames.
    Step(9);
    const std::string folder = machine.application.FilesFolder() + "/Screenshots";
    EXPECT_THAT(engine::ListFiles(folder), testing::ElementsAre(folder + "/shot_8x6.png", folder + "/wide_16by9.png"));
    // The screen is 32 wide and superSize is 2, so the picture is 64 wide and 64 * 9 / 16 = 36
    // high.
    EXPECT_EQ(single.SaveScreenshotToFile(folder + "/one.png", true).Height(), 36);
    shotter.DBGCMD_OPENDIR();
    EXPECT_EQ(machine.browser.opened.size(), 1u);
}

}  // namespace
}  // namespace ostrel
