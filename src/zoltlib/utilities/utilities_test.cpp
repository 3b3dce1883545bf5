#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "zoltlib/utilities/delayer.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {
namespace {

class DelayerTest : public testing::Test {
protected:
    void Frame() { world.Step(0.1); }
    Delayer::Callback Count() {
        return [this] { ++calls; };
    }
    engine::World world;
    engine::Object& object = *world.Root().AddChild("object");
    engine::Component* executor = object.Add<Delayer>();
    int calls = 0;
};

TEST_F(DelayerTest, CountsFramesThatWereDrawn) {
    Delayer::Frames(executor, 0, Count());
    EXPECT_EQ(calls, 1);
    int drawn = 0, drawnAtCall = 0;
    auto drawing = world.At(engine::FrameStep::Draw, [&] { ++drawn; });
    Delayer::Frames(nullptr, 1, [&] { drawnAtCall = drawn; });
    const int objects = world.Root().ChildCount();
    Frame();
    EXPECT_EQ(drawnAtCall, 1);
    EXPECT_EQ(world.Root().ChildCount(), objects - 1) << "its own object is gone";
}

TEST_F(DelayerTest, WaitsForGameTimeAndEndsWithItsExecutor) {
    Delayer::Seconds(executor, 0, Count());
    EXPECT_EQ(calls, 0);
    Frame();
    EXPECT_EQ(calls, 1);
    world.GetClock().SetTimeScale(0);
    Delayer::Seconds(executor, 0.2f, Count());
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(calls, 1);
    world.GetClock().SetTimeScale(1);
    object.Destroy();
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(calls, 1);
}

TEST_F(DelayerTest, MovesANumberFromTheFirstCallToTheLast) {
    std::vector<float> values;
    const auto keep = [&](float value) { values.push_back(value); };
    Delayer::LerpFloat(executor, 1, 1, 1, keep, Count());
    EXPECT_EQ(calls, 0);
    Delayer::LerpFloat(executor, 0, 1, 0, keep, Count());
    EXPECT_EQ(calls, 1);
    values.clear();
    Delayer::LerpFloat(executor, 10, 20, 0.2f, keep, Count());
    EXPECT_EQ(values, std::vector<float>{10});
    for (int i = 0; i < 4; ++i) Frame();
    ASSERT_EQ(values.size(), 3u);
    EXPECT_NEAR(values[1], 15, 0.01f);
    EXPECT_EQ(values[2], 20);
    EXPECT_EQ(calls, 2);
}

TEST(ZoltUtilsTest, FileNamesLoseWhatTheyMayNotHold) {
    EXPECT_EQ(ZoltUtils::RemoveInvalidFilenameCharacters("È la \"1/2\" £5 (kit)_a-b.c,d;"), "Èla125kit_a-b.c,d;");
}

TEST(ZoltUtilsTest, AddressesAreCheckedInOnePass) {
    struct Case {
        const char* text;
        bool isValid;
    };
    for (const Case& c : {Case{"anna.rossi@sport-parma.it", true}, Case{"a@bc.de", true},
                          Case{"a_b-1@x1.y2.info", true}, Case{"", false}, Case{"a@b.it", false},
                          Case{"anna@sport", false}, Case{"anna.@sport.it", false}, Case{"anna@@sport.it", false},
                          Case{"anna@sport.i", false}, Case{"an na@sport.it", false}, Case{"anna@-sport.it", false}})
        EXPECT_EQ(ZoltUtils::IsValidEmail(c.text), c.isValid) << c.text;
    EXPECT_FALSE(ZoltUtils::IsValidEmail(std::string(100000, 'a') + "@"));
}

TEST(ZoltUtilsTest, VectorsAsText) {
    EXPECT_EQ(ZoltUtils::ToVector3("(1, 2, 3)"), glm::vec3(1, 2, 3));
    EXPECT_EQ(ZoltUtils::ToVector3("1,2,3"), glm::vec3(1, 2, 3));
    EXPECT_EQ(ZoltUtils::ToVector3("1,2"), glm::vec3(0));
    EXPECT_EQ(ZoltUtils::ToVector3("("), glm::vec3(0));
    EXPECT_EQ(ZoltUtils::ToVector3("1,2,x"), glm::vec3(0));
    EXPECT_EQ(ZoltUtils::ToStringFull({1, 0.5f, 0.25f}, 4), "1, 0.5, 0.25");
    EXPECT_EQ(ZoltUtils::ToStringFull({0.001f, -3, 0.12345f}, 4), "0.001, -3, 0.1235");
}

TEST(ZoltUtilsTest, DirectionsAndLines) {
    const glm::vec3 x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
    EXPECT_FLOAT_EQ(ZoltUtils::AngleSigned(x, y, z), 90);
    EXPECT_FLOAT_EQ(ZoltUtils::AngleSigned(y, x, z), -90);
    EXPECT_EQ(ZoltUtils::GetNearestPoint({{5, 0, 0}, x}, {{2, 3, 1}, y}), glm::vec3(2, 0, 0));  // behind its origin
    EXPECT_FALSE(ZoltUtils::GetNearestPoint({y, x}, {z, -x}));
    EXPECT_FALSE(ZoltUtils::GetNearestPoint({y, x}, {z, glm::vec3(0)}));
}

TEST(ZoltUtilsTest, PosesTurnAwayAndComeToRest) {
    engine::World world;
    engine::Object& object = *world.Root().AddChild("object");
    engine::Transform& pose = object.GetTransform();
    pose.position = {0, 4, 0};
    for (const glm::vec3 away : {glm::vec3(0, 1, 0), glm::vec3(0, -1, 0), glm::vec3(0.6f, 0, -0.8f)}) {
        ZoltUtils::LookAtInverse(object, pose.position - 3.0f * away);
        EXPECT_LT(glm::distance(pose.rotation * glm::vec3(0, 0, 1), away), 1e-5f) << away.x << " " << away.y;
    }
    const glm::quat turn = glm::angleAxis(0.5f, glm::vec3(0, 1, 0));
    const glm::quat back = ZoltUtils::InverseTransformRotation(object, ZoltUtils::TransformRotation(object, turn));
    EXPECT_GT(std::abs(glm::dot(back, turn)), 0.99999f);

    bool isDone = false;
    ZoltUtils::ResetLocPosRot(object, true, true, 0.4f, [&] { isDone = true; });
    world.Step(0.1);
    EXPECT_NEAR(pose.position.y, 4 * (1 - Delayer::CurveEaseInOut(0.25f)), 1e-4f);
    for (int i = 0; i < 4; ++i) world.Step(0.1);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(pose.position, glm::vec3(0));
    EXPECT_EQ(pose.rotation, glm::quat(1, 0, 0, 0));
}

TEST(ZoltUtilsTest, ScalesAroundTheMiddleOfWhatIsDrawn) {
    engine::World world;
    engine::Object& product = *world.Root().AddChild("product");
    product.GetTransform().position = {5, 0, 0};
    engine::Object& part = *product.AddChild("part");
    part.GetTransform().position = {1, 2, 0};
    part.Add<engine::MeshRenderer>(engine::Mesh::Quad(2, 4));
    engine::Object& centre = ZoltUtils::GetCenterBoundsTransform(product);
    EXPECT_EQ(centre.GetTransform().WorldPosition(), glm::vec3(6, 2, 0));
    ZoltUtils::ScaleFromCenter(product, glm::vec3(3));
    EXPECT_LT(glm::distance(centre.GetTransform().WorldPosition(), glm::vec3(6, 2, 0)), 1e-5f);
    EXPECT_EQ(product.GetTransform().scale, glm::vec3(3));
    for (const float scale : {0.0f, 1.0f}) ZoltUtils::ScaleFromCenter(product, glm::vec3(scale));
    EXPECT_LT(glm::distance(product.GetTransform().position, glm::vec3(5, 0, 0)), 1e-5f);
    ZoltUtils::ScaleAround(part, product, glm::vec3(2));
    EXPECT_LT(glm::distance(part.GetTransform().position, glm::vec3(2, 4, 0)), 1e-5f);
}

}  // namespace
}  // namespace ostrel
