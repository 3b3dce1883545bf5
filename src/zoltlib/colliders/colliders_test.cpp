/*
 * Runs the collider tools on small scenes and checks what they leave there: merged blocks, boxes
 * in a ball, runs that are repeated or aborted, triangles found by rays, and capsules on bones.
 * The creator is stepped by hand with Advance() until isCalculating drops.
 */
#include "engine/scene/scene_settings.h"
#include "zoltlib/colliders/bones.h"
#include "zoltlib/colliders/zolt_primitive_colliders_creator.h"
#include "zoltlib/utilities/test_scene.h"

namespace ostrel {
namespace {

using glm::vec3;
using Colliders = SceneTest;

TEST_F(Colliders, CellsMergeIntoBlocksWhateverTheSlices) {
    const engine::Bounds bounds{vec3(0), vec3(4), false};
    // The second case is an L of three cells: centres 0.5 and 1.5 add up to 2, but 1.5 twice gives
    // 3. Two cells join along x, and the third is then too narrow for them.
    const std::pair<BoxGrid::IsFilled, size_t> cases[] = {
        {[](vec3, vec3) { return true; }, 1},
        {[](vec3 at, vec3) { return at.x + at.y < 2.5f && at.z < 1; }, 2},
        {[](vec3, vec3) { return false; }, 0}};
    // A budget of 0 pauses after each box; 1000 lets even the full cube, which takes 132 tries,
    // end in one call.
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
        // The run had moved the ball to the origin, to another layer and below a temporary parent;
        // all of that must be undone.
        EXPECT_THAT(engine::PositionOf(ball), IsAt(vec3(5, 6, 7)));
        EXPECT_TRUE(body->usesGravity && ball.layer == 0 && ball.Parent() == &machine.scene);
        EXPECT_FALSE(machine.world.Root().FindDeep("Temp_CompoundColliderParent"));
        float sum = 0;
        for (const auto* box : engine::ComponentsBelow<engine::BoxCollider>(ball))
            sum += box->size.x * box->size.y * box->size.z;
        return sum;
    };
    // A ball of radius 1 holds about 4.19. Testing the centres of cells comes close, asking for
    // all eight corners loses cells at the rim, and the touch test gives the least.
    EXPECT_NEAR(volume(true, false), 4.1, 0.15);
    EXPECT_NEAR(volume(false, true), 3.2, 0.25);
    EXPECT_NEAR(volume(false, false), 1.8, 0.25);
}

TEST_F(Colliders, ARunReplacesTheOneBeforeAndCanBeAborted) {
    engine::Object& cube = Cube();
    cube.Add<engine::CapsuleCollider>();
    auto& creator = *cube.Add<ZoltPrimitiveCollidersCreator>();
    creator.createOnHolder = false;
    creator.outputTimeMeasurements = true;
    creator.boxesPerEdge = 150;
    creator.Calculate();
    // This run is still open; the next Calculate() aborts it before it starts its own.
    EXPECT_EQ(creator.boxesPerEdge, 100);
    creator.boxesPerEdge = 2;
    for (int run = 0; run < 2; ++run)
        for (creator.Calculate(); creator.isCalculating;) creator.Advance();
    EXPECT_EQ(creator.colliderCounter, 1);
    // The capsule from before and one box: the second run removed the box of the first, and a grid
    // of eight cells merged into one block.
    EXPECT_EQ(engine::ComponentsBelow<engine::Collider>(cube).size(), 2u);
    EXPECT_EQ(cube.ChildCount(), 0);
    EXPECT_TRUE(Logged("Merged in 00:00:0"));
    creator.Calculate();
    creator.AbortCalculation();
    EXPECT_TRUE(cube.Parent() == &machine.scene && !creator.isCalculating && creator.statusText.empty());
}

TEST_F(Colliders, TrianglesAreSortedIntoHalves) {
    const auto box = engine::BoxMesh(vec3(2));
    SpatialBinaryTree tree(box, 0);
    EXPECT_EQ(tree.StatusText(), "Filling Tris: 0% -- 0/12");
    tree.AdvanceFillingTris(4);
    // A budget of 4 takes five triangles, and 5 * 100 / 12 is cut to 41.
    EXPECT_EQ(tree.StatusText(), "Filling Tris: 41% -- 5/12");
    for (tree.AdvanceFillingTris(4); tree.isFillingTris();) tree.AdvanceFillingTris(4);
    EXPECT_EQ(tree.GetTris({vec3(0), {1, 0, 0}}).size(), 12u);
    // As y and z differ, the ray passes beside the diagonal of the face and meets one triangle,
    // not the two that share that edge.
    EXPECT_TRUE(tree.IsInsideMesh({0, 0.1f, 0.2f}));
    EXPECT_FALSE(tree.IsInsideMesh({3, 0.1f, 0.2f}));

    const BoundingBox region{{Interval{-1, 1}, Interval{0, 2000}, Interval{0, 1}}};
    EXPECT_EQ(region.ToString(), "X: -1.0000-1.0000, Y: 0.0000-2,000.0000, Z: 0.0000-1.0000");
    EXPECT_TRUE(region.Intersects(engine::Ray{{-5, 0, 0}, {1, 0, 0}}));  // along an edge
    EXPECT_FALSE(region.Intersects(engine::Ray{{5, 0, 0}, {1, 0, 0}}));
    SpatialBinaryTreeNode node(0, 1, region);
    const Tri onTheSplit{{0, 1, 0}, {0, 2, 0}, {0, 1, 1}};
    node.Add(onTheSplit, onTheSplit.Bounds());
    std::vector<const Tri*> found;
    node.GetTris({{-5, 1, 0.5f}, {1, 0, 0}}, found);
    // The split at x = 0 is the plane of the triangle, so both halves hold it and the node reports
    // it twice. The tree's own GetTris() drops such repeats.
    EXPECT_EQ(found.size(), 2u);
    EXPECT_EQ(node.ToString(), region.ToString());
    EXPECT_EQ(SpatialBinaryTreeNode(1, 1, region).ToString(), "Leaf node: 0 tris");
    const Interval span{0, 4};
    // The upper end lies outside, and the middle, 2, belongs to neither half.
    EXPECT_TRUE(span.Contains(0) && !span.Contains(4) && span.IsInLeftHalf(1) && !span.IsInRightHalf(2));
}

TEST_F(Colliders, WithoutAMeshARunStaysAtItsStart) {
    auto& creator = *Node("empty").Add<ZoltPrimitiveCollidersCreator>();
    creator.boxesPerEdge = -5;
    creator.Calculate();
    // Calculate() returns before a phase begins, but after it has turned -5 into 3.
    EXPECT_TRUE(creator.isCalculating && creator.boxesPerEdge == 3 && creator.statusText == "Starting . . .");
}

TEST_F(Colliders, BonesGetOneSetOfCapsules) {
    engine::Object &model = Node("model"), &hip = Node("hip", {0, 0.01f, 0}, &model);
    model.GetTransform().scale = vec3(100);
    engine::Object &knee = Node("knee", {0, 0.01f, 0}, &hip), &foot = Node("Foot_Socket", {0.02f, 0, 0}, &knee);
    model.Add<engine::SkinnedMeshRenderer>()->bones = {&hip, &knee, &foot};
    auto& tool = *model.Add<ZoltAutoColliderOnBones>();
    tool.CollidersCreate();
    tool.CollidersCreate();
    EXPECT_EQ(engine::ComponentsBelow<engine::Collider>(model).size(), 2u);
    const auto hit = engine::Raycast(machine.world, {{1, 5, 0.001f}, {0, -1, 0}});
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider->GetObject().Name(), "_coll_Foot_Socket");
    // At a scale of 100, knee and foot both lie at height 2. The ray comes down between them and
    // meets the capsule one radius higher, at 2.01.
    EXPECT_NEAR(hit->position.y, 2.01f, 1e-3f);

    const engine::Ref display = model.Add<ZoltDrawBones>();
    display->Init();
    EXPECT_EQ(display->bones, 3);
    EXPECT_EQ(display->sockets, 2);  // the capsule is named after its bone
    Step();
    EXPECT_FALSE(display);
    engine::SceneSettings::Of(machine.world).isEdited = true;
    model.Add<ZoltDrawBones>()->socketSearchPattern = "Socket";  // within the name in small letters: none
    Step(2);
    // Three bones, with three lines for the cross and one to the parent each.
    EXPECT_EQ(engine::SceneSettings::Self()->Lines().size(), 3u * 4);
}

}  // namespace
}  // namespace ostrel
