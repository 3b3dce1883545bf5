#include "foundation/widgets/screen_fit.h"

#include <gtest/gtest.h>

#include "engine/platform/headless.h"

namespace ostrel {
namespace {

TEST(ScreenFitTest, CamerasGetBarsOrSeeMore) {
    const struct {
        glm::ivec2 screen;
        bool isDynamic;
        glm::vec2 from, to;
        float size;
    } cases[] = {{{1920, 1080}, false, {0, 0}, {1, 1}, 5},
                 {{2560, 1080}, false, {0.125f, 0}, {0.875f, 1}, 5},
                 {{2560, 1080}, true, {0, 0}, {1, 1}, 5},
                 {{1440, 1080}, false, {0, 0.125f}, {1, 0.875f}, 5},
                 {{1440, 1080}, true, {0, 0}, {1, 1}, 5 * 4 / 3.0f}};
    for (const auto& [screen, isDynamic, from, to, size] : cases) {
        SCOPED_TRACE(std::to_string(screen.x) + (isDynamic ? " dynamic" : ""));
        engine::Headless machine;
        CameraScaler& scaler = *machine.scene.Add<CameraScaler>();
        scaler.useDynamicWidth = scaler.useDynamicHeight = isDynamic;
        engine::Camera camera;
        camera.size = 5;
        scaler.SetCamera(camera);
        machine.Step();
        machine.interface.SetScreen(screen.x, screen.y);
        machine.Step();
        for (int axis = 0; axis < 2; ++axis) {
            EXPECT_NEAR(camera.viewportMin[axis], from[axis], 1e-5);
            EXPECT_NEAR(camera.viewportMax[axis], to[axis], 1e-5);
        }
        EXPECT_NEAR(camera.size, size, 1e-4);
    }
    EXPECT_FLOAT_EQ(AspectRatioFixer::Limited({1440, 1080}), 1.333333f);
    EXPECT_FLOAT_EQ(AspectRatioFixer::Limited({2560, 1080}), 1.777777f);
    EXPECT_FLOAT_EQ(AspectRatioFixer::Limited({768, 1024}), 1.333333f);
}

TEST(ScreenFitTest, TheWindowStartsAtFourFifthsAndKeepsItsShape) {
    engine::Headless machine;
    engine::RecordingWindow& window = machine.window;
    machine.scene.Add<WindowController>();
    machine.Step();
    EXPECT_EQ(window.size, glm::ivec2(1536, 864));
    EXPECT_EQ(machine.application.GetPreferences().GetInt("Launched"), 666);
    window.size.x = 1000;
    machine.Step();
    EXPECT_EQ(window.size, glm::ivec2(1000, 562));
}

TEST(ScreenFitTest, FullScreenTakesTheResolutionFromBefore) {
    engine::Headless machine;
    engine::RecordingWindow& window = machine.window;
    machine.scene.Add<FullscreenHandler>();
    window.display = {2560, 1440};
    machine.Step();
    window.isFullScreen = true;
    window.display = {800, 600};  // the small window's, as some screens do
    machine.Step();
    EXPECT_EQ(window.size, glm::ivec2(2560, 1440));
}

TEST(ScreenFitTest, ALauncherHidesItsTitleBarOnceItIsSmall) {
    engine::Headless machine;
    engine::RecordingWindow& window = machine.window;
    auto* launcher = machine.scene.Add<PCWindowLauncherController>();
    launcher->ShowWindowBorders(false);
    EXPECT_EQ(window.size, glm::ivec2(300, 350));
    EXPECT_TRUE(window.hasBorders);
    machine.Run(0.2);
    EXPECT_FALSE(window.hasBorders);
}

}  // namespace
}  // namespace ostrel
