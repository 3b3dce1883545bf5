#include "engine/scene/colliders.h"
#include "engine/scene/scene_camera.h"
#include "engine/scene/scene_settings.h"
#include "zoltlib/easing/easing_components.h"
#include "zoltlib/easing/easing_manager.h"
#include "zoltlib/paths/path_mesh.h"
#include "zoltlib/utilities/test_scene.h"

namespace ostrel {
namespace {

using glm::vec3;
using testing::ElementsAre;

struct Easings : SceneTest {
    EasingManager& manager = Add<EasingManager>(Node("manager"), [](auto& m) { m.debugInBuild = true; });
    std::vector<float> values;
    Easing& Noted(const EasingPtr& easing) {
        return easing->setOnEasingProgressFloat([this](Easing&, float value) { values.push_back(value); })
            .setOnEasingComplete([this](Easing&) { values.push_back(-1); })
            .setOnEasingremoved([this](Easing&) { values.push_back(-2); });
    }
};

TEST_F(Easings, EveryCurveLeadsFromStartToEnd) {
    const float halfway[] = {16, 16, 16, 1, 2, 4, 8, 31, 30, 28, 16, 16, -8, -12, 40, 44, 29, 26, 3, 6};
    for (int number = 3; const float in32nds : halfway) {
        const EasingFunction ease = EasingManager::getFunction(static_cast<EasingType>(number++));
        EXPECT_THAT((std::array{ease(0, 2, 0, 32, ""), ease(1, 2, 0, 32, ""), ease(2, 2, 0, 32, "")}),
                    ElementsAre(0, in32nds, 32));
    }
    EXPECT_THROW(EasingManager::getFunction(EasingType::SplinePath), std::out_of_range);
    EXPECT_EQ(EasingManager::getFunction(EasingType::CustomAnimationCurve)(1, 2, 5, 9, "unknown"), 0);
    EXPECT_EQ(EasingManager::easeLinear(1, 4, 10, 2), 8);
    EXPECT_NEAR(EasingManager::easeOutInQuartic(1, 3, 0, 9), 5, 1e-4);  // it runs back in between
    EXPECT_NEAR(EasingManager::easeOutInQuartic(2, 3, 0, 9), 4, 1e-4);
    EXPECT_EQ(EasingManager::easingLabels()[14], "OutInQuatic");
}

TEST_F(Easings, OwnCurvesAndFunctionsLeadTheirTweens) {
    Add<EasingManager>(Node("second"), [](auto& second) {
        second.customCurves = {{"jump", {{{0, 1}}}}, {"jump", engine::Curve::EaseInOut()}};  // the later one counts
    });
    Noted(Easing::easeFloat(4, 8, 1, EasingType::CustomAnimationCurve)).setAnimationCurveName("jump");
    Noted(Easing::easeFloat(5, 9, 1, EasingType::Custom)).setDelay(0.5f);
    Noted(Easing::easeFloat(0, 1, 1, EasingType::Custom))
        .setCustomFunction([](float elapsed, float, float, float, const std::string&) { return 100 * elapsed; });
    engine::Colour colour;
    Easing::easeColor(engine::kBlack, engine::kWhite, 0.5f, EasingType::Linear)
        ->setOnEasingProgressColor([&](Easing&, engine::Colour value) { colour = value; });
    manager.SetEnabled(false);
    Step(3);
    EXPECT_THAT(values, testing::UnorderedElementsAre(4, 4.625f, 6, 5, 5, 0, 25, 50));
    EXPECT_EQ(colour, engine::kWhite);
}

TEST_F(Easings, WhatIsPausedOrDroppedStaysSilent) {
    Noted(Easing::easeFloat(0, 8, 2, EasingType::Linear));
    EasingManager::removeAllEasings();
    Easing::easeNextFrame("later", [this](Easing&) { values.push_back(7); });
    EasingManager::pause();
    Step(4);
    EXPECT_TRUE(values.empty() && EasingManager::isPaused("later"));
    EasingManager::togglePause();
    Step(3);
    EXPECT_THAT(values, ElementsAre(7));
}

TEST_F(Easings, DelayLoopAndRemoval) {
    Easing& easing =
        Noted(Easing::easeFloat(0, 4, 0.5f, EasingType::Linear)).setDelay(0.375f).loopMe(EasingLoopType::Loop);
    Step(6);
    easing.clear();
    Step();
    EXPECT_THAT(values, ElementsAre(1, 3, 4, -1, 0, -2));
}

TEST_F(Easings, GroupsAndKeysHoldThemBack) {
    Noted(Easing::easeFloat(0, 8, 2, EasingType::Linear, "doors"));
    Step();
    EasingManager::pauseGroup("doors");
    Press(engine::Key::Plus);
    EasingManager::playGroup("doors");
    Step(2);
    EasingManager::removeEasingGroup("doors");
    EXPECT_THAT(values, ElementsAre(0, 1, 3, -2));
}

TEST_F(Easings, ChainedOnesStartFromWhereTheNodeIsAndTurnTheShortWay) {
    engine::Object& node = Node("node");
    Add<ChainedEasings>(Node("demo"), [&](auto& demo) { demo.targetObject = &node; });
    Step(16);
    EXPECT_THAT(engine::PositionOf(node), IsAt(vec3(0, 3, 0)));
    Step(20);
    EXPECT_THAT(engine::PositionOf(node), IsAt(vec3(3, 3, 0)));
    EXPECT_NEAR(Easing::rotateTo(node, engine::FromEulerDegrees({0, 10, 0}), 1, EasingType::Linear)->outVector.y, 370,
                0.01);
    Step();
}

TEST_F(Easings, APathTweenEndsAtStop) {
    auto& path = *Node("path").Add<PathScript>();
    engine::Object& cart = Node("cart");
    Easing::easePath(&cart, path, 1);
    Step(3);
    EXPECT_THAT(engine::PositionOf(cart), IsAt(vec3(0, 0, 1.5f)));
    Step(4);
    EXPECT_THAT(engine::PositionOf(cart), IsAt(vec3(0, 0, 3)));

    Easing::easePath(&cart, path, 1)->lookAt(Node("tower", {5, 0, 0}), engine::kUp);
    Step();
    EXPECT_THAT(cart.GetTransform().WorldRotation() * engine::kForward, IsAt(vec3(1, 0, 0)));
    Easing::easePath(nullptr, path, 1);
    Step();
    EXPECT_TRUE(Logged("EasePath error: default"));
}

TEST_F(Easings, ACurveNeedsFourPoints) {
    const CRSpline line({vec3(0), vec3(1), vec3(2), vec3(3)});
    EXPECT_THAT(line.lengths, ElementsAre(testing::FloatNear(std::sqrt(3.0f), 1e-4f), 0));
    EXPECT_THAT(line.Velocity(0.7f), IsAt(vec3(1)));
    EXPECT_EQ(CRSpline({vec3(4), vec3(5), vec3(6)}).Interp(0.5f), vec3(5));
    EXPECT_EQ(CRSpline({}).Interp(0), vec3(0));
}

TEST_F(Easings, AControllerStartsAllOfItsPaths) {
    engine::Object& node = Node("controller");
    auto& controller = *node.Add<PathController>();
    EXPECT_TRUE(Easing::easeController(Node("empty"), 1).empty());
    for (const float x : {0.0f, 5.0f}) {
        auto& path = *Node("path", {x, 0, 0}).Add<PathScript>();
        path.easingTarget = &Node("cart");
        path.easingTime = 0.5f;
        path.alignWithSpeed = x > 0;
        controller.paths.emplace_back(&path);
    }
    EXPECT_EQ(Easing::easeController(node, 0).size(), 2u);
    Step(2);
    EXPECT_THAT(engine::PositionOf(*controller.paths[1]->easingTarget), IsAt(vec3(5, 0, 1.5f)));
    Step();
    EXPECT_THAT(engine::PositionOf(*controller.paths[0]->easingTarget), IsAt(vec3(0, 0, 3)));
}

TEST_F(Easings, AClosedPathLeadsOnceAround) {
    auto& path = *Node("path").Add<PathScript>();
    path.round = true;
    const std::array corners{vec3(0), vec3(4, 0, 0), vec3(4, 0, 4), vec3(0, 0, 4)};
    for (const vec3 corner : corners) path.path.emplace_back(&Node("corner", corner));
    engine::Object& cart = Node("cart");
    Easing::easePath(&cart, path, 1);
    for (size_t i = 0; i <= corners.size(); ++i) {
        Step();
        EXPECT_THAT(engine::PositionOf(cart), IsAt(corners[i % corners.size()])) << i;
    }
}

TEST_F(Easings, NodesAreSpacedAndTurnedAlongThePath) {
    auto& path = *Node("path").Add<PathScript>();
    for (const float x : {-3.0f, 0.0f, 2.0f, 6.0f, 9.0f}) path.path.emplace_back(&Node("node", {x, 0, 0}));
    path.DistributeNodes();
    path.alignNodesWithSpeed();
    EXPECT_NEAR(engine::PositionOf(*path.path[2]).x, 3, 0.2);
    EXPECT_THAT(engine::PositionOf(*path.path[3]), IsAt(vec3(6, 0, 0)));
    EXPECT_THAT(path.path[2]->GetTransform().WorldRotation() * engine::kForward, IsAt(vec3(1, 0, 0)));
}

TEST_F(Easings, APathIsEditedAndPreviewed) {
    engine::SceneSettings::Of(machine.world).isEdited = true;
    auto& path = *Node("path").Add<PathScript>();
    path.easingTarget = &Node("cart");
    auto& controller = *Node("controller").Add<PathController>();
    controller.paths = {&path};
    controller.masterHandle = 9;
    Step(2);
    EXPECT_THAT(engine::PositionOf(*path.easingTarget), IsAt(vec3(0, 0, 3)));
    engine::Object& added = path.addAfter(*path.path[1]);
    EXPECT_EQ(added.Name() + path.path[3]->Name(), "Node01Stop");
    added.GetTransform().position.z = 0.8f;
    Step();
    path.EvenlyDistributeNodes();
    EXPECT_NEAR(engine::PositionOf(added).z, 1.5, 0.2);
    Node("ground", {0, -3, 0}).Add<engine::BoxCollider>()->size = {50, 2, 50};
    path.LayNodesOnGround();
    EXPECT_FLOAT_EQ(engine::PositionOf(added).y, -1);
    path.removeNode(added);
    EXPECT_EQ(path.path[2]->Name(), "Stop");
}

TEST_F(Easings, AMoverWaitsForItsDelay) {
    engine::Object& door = Node("door");
    Add<Easing_Mover_FromTo>(door, [](auto& mover) {
        mover.easingFunction = EasingType::InQuadratic;
        mover.to = {4, 0, 0};
        mover.startDelay = mover.duration = 1;
    }).EaseMe();
    Step(6);
    EXPECT_THAT(engine::PositionOf(door), IsAt(vec3(1, 0, 0)));
}

TEST_F(Easings, ALineFollowsItsCurveUntilItIsCleared) {
    Lines3D lines;
    lines.drawSpline({vec3(0), vec3(1), vec3(2), vec3(3)}, 3);
    EXPECT_THAT(lines.meshRenderer->points, ElementsAre(vec3(1), vec3(1.5f), vec3(2)));
    lines.clear();
    EXPECT_FALSE(lines.meshRenderer);
    Node("eye").Add<engine::SceneCamera>();
    const vec3 corner = Lines3D::getPoint(0, 0);
    EXPECT_TRUE(corner.x > 0 && corner.y > 0) << "the upper left, for one who looks along +z";
    lines.drawSingleLines({corner, vec3(0)});
    EXPECT_EQ(lines.meshRenderer->topology, engine::LineRenderer::Topology::Lines);
}

TEST_F(Easings, ARailEndsAlsoWithoutALength) {
    struct Rail : engine::Template {
        float length;
        explicit Rail(float ofPiece) : length(ofPiece) {}
        engine::Object* Build(engine::Object& parent) const override {
            engine::Object* rail = parent.AddChild("rail", false);
            for (const char* name : {"start", "middle", "end"})
                rail->AddChild(name)
                    ->Add<engine::MeshRenderer>(engine::BoxMesh({length, 1, 1}, {length / 2, 0, 0}))
                    ->SetMaterials({engine::LitMaterial({})});
            return rail;
        }
    };
    for (const auto& [length, pieces] : {std::pair{0.7f, 4u}, {2.0f, 1u}, {0.0f, 0u}}) {
        engine::SceneSettings::Of(machine.world).templates["rail"] = std::make_shared<Rail>(length);
        engine::Object& object = Node("path");
        object.Add<PathScript>();
        Add<PathMesh>(object, [](auto& rail) { rail.refresh = true, rail.templateName = "rail"; });
        Step();
        const auto mesh = object.Get<engine::MeshRenderer>()->GetMesh();
        EXPECT_EQ(mesh ? mesh->Vertices().size() / 24 : 0, pieces) << length;
    }
}

}  // namespace
}  // namespace ostrel
