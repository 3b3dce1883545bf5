#include "zoltlib/colliders/bones.h"
#include "zoltlib/colliders/zolt_primitive_colliders_creator.h"
#include "zoltlib/utilities/test_scene.h"

namespace ostrel {
namespace {

using glm::vec3;
using Colliders = SceneTest;

TEST_F(Colliders, CellsMergeIntoBlocksWhateverTheSlices) {
    const engine::Bounds bounds{vec3(0), vec3(4), false};
    const std::pair<BoxGrid::IsFilled, size_t> cases[] = {
        {[](vec3, vec3) { return true; }, 1},
        {[](vec3 at, vec3) { return at.x + at.y < 2.5f && at.z < 1; }, 2},
        {[](vec3, vec3) { return false; }, 0}};
    for (const auto& [isFilled, blocks] : cases)
        for (const int budget : {0, 1000}) {
            BoxGrid grid(bounds, 4, isFilled);
            while (!grid.AdvanceMerging(budget)) continue;
            EXPECT_EQ(grid.Boxes().size(), blocks);
        }
}

TEST_F(Colliders, EachModeFillsItsShareOfABallAndPutsItBack) {
    const auto volume = [&](bool solid, bool within) {
        engine::Object& ball = Node("ball", {5, 6, 7});
        ball.Add<engine::MeshRenderer>(engine::CapsuleMesh(1, 0, 1, {0.01f, 0.02f, 0.03f}));
        const auto* body = ball.Add<engine::RigidBody>();
        auto& creator = *ball.Add<ZoltPrimitiveCollidersCreator>();
        creator.avoidGapsInside = solid;
        creator.avoidExceedingMesh = within;
        for (creator.Calculate(); creator.isCalculating;) creator.Advance();
        EXPECT_THAT(engine::PositionOf(ball), IsAt(vec3(5, 6, 7)));
        EXPECT_TRUE(body->usesGravity && ball.layer == 0 && ball.Parent() == &machine.scene);
        EXPECT_FALSE(machine.world.Root().FindDeep("Temp_CompoundColliderParent"));
        float sum = 0;
        for (const auto* box : engine::ComponentsBelow<engine::BoxCollider>(ball))
            sum += box->size.x * box->size.y * box->size.z;
        return sum;
    };
    EXPECT_NEAR(volume(true, false), 4.1, 0.15);
    EXPECT_NEAR(volume(false, true), 3.2, 0.25);
    EXPECT_NEAR(volume(false, false), 1.8, 0.25);
}

TEST_F(Colliders, WithoutAMeshARunStaysAtItsStart) {
    auto& creator = *Node("empty").Add<ZoltPrimitiveCollidersCreator>();
    creator.boxesPerEdge = -5;
    creator.Calculate();
    EXPECT_TRUE(creator.isCalculating && creator.boxesPerEdge == 3 && creator.statusText == "Starting . . .");
}

TEST_F(Colliders, BonesGetOneSetOfCapsules) {
    engine::Object &model = Node("model"), &hip = Node("hip", {0, 1, 0}, &model);
    engine::Object &knee = Node("knee", {0, 1, 0}, &hip), &foot = Node("Foot_Socket", {2, 0, 0}, &knee);
    model.Add<engine::SkinnedMeshRenderer>()->bones = {&hip, &knee, &foot};
    auto& tool = *model.Add<ZoltAutoColliderOnBones>();
    tool.CollidersCreate();
    tool.CollidersCreate();
    EXPECT_EQ(engine::ComponentsBelow<engine::Collider>(model).size(), 2u);
    const auto hit = engine::Raycast(machine.world, {{1, 5, 0.001f}, {0, -1, 0}});
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider->GetObject().Name(), "_coll_Foot_Socket");

    const engine::Ref display = model.Add<ZoltDrawBones>();
    display->Init();
    EXPECT_EQ(display->bones, 3);
    EXPECT_EQ(display->sockets, 2);  // the capsule is named after its bone
    Step();
    EXPECT_FALSE(display);
}

}  // namespace
}  // namespace ostrel
