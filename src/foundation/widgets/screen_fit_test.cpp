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
        CameraScaler scaler;
        scaler.useDynamicWidth = scaler.useDynamicHeight = isDynamic;
        engine::Camera camera;
        scaler.Apply(camera, 5, screen);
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
    struct DesktopWindow : IDesktopWindow {
        glm::ivec2 size{800, 600};
        glm::ivec2 DisplaySize() const override { return {1920, 1080}; }
        glm::ivec2 Size() const override { return size; }
        void Resize(glm::ivec2 wanted) override { size = wanted; }
    } window;
    engine::Headless machine;
    machine.scene.Add<WindowController>();
    machine.Step();
    EXPECT_EQ(window.size, glm::ivec2(1536, 864));
    EXPECT_EQ(machine.application.GetPreferences().GetInt("Launched"), 666);
    window.size.x = 1000;
    machine.Step();
    EXPECT_EQ(window.size, glm::ivec2(1000, 562));
}

}  // namespace
}  // namespace ostrel
