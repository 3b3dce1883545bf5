#include "engine/ui/motion.h"

#include "engine/ui/controls/shape.h"
#include "engine/ui/screen_test.h"

namespace engine {
namespace {

using MotionTest = ScreenTest;

TEST_F(MotionTest, AMovementReplacesOnlyItsOwnKindAndOutlivesAJoinedTarget) {
    Shape& tile = *Make<Shape>({0, 0}, {10, 10});
    Shape& other = *Make<Shape>({0, 0}, {10, 10});
    Play(MoveTo(tile.GetObject(), {500, 0}, 1));
    Play(ResizeTo(tile.GetObject(), {40, 20}, 0.5f).Join(TintTo(other, kBlack, 0.5f)));
    Play(MoveTo(tile.GetObject(), {100, 0}, 0.2f));
    other.GetObject().Destroy();
    Step(40);
    EXPECT_EQ(tile.GetRect().Position(), glm::vec2(100, 0));
    EXPECT_EQ(tile.GetRect().Size(), glm::vec2(40, 20));
}

}  // namespace
}  // namespace engine
