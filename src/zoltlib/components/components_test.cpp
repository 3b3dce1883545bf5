/*
 * Runs the small scene components in a test world and checks what they leave on their objects:
 * positions, colours, texts, pixels and displays. Components are set up first and get their start
 * and frame calls through Step(), so most expectations need a Step() before them. The expected
 * numbers imply that a step lasts a quarter of a second unless its second argument says otherwise.
 * Held keys and a recording set of displays stand in for the devices.
 */
#include "engine/core/files/files.h"
#include "engine/gfx/device.h"
#include "engine/platform/displays.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"
#include "zoltlib/components/layout_helper.h"
#include "zoltlib/components/small_scene_components.h"
#include "zoltlib/components/zolt_data_path.h"
#include "zoltlib/components/zolt_light_mask_controller.h"
#include "zoltlib/components/zolt_screens_manager.h"
#include "zoltlib/components/zolt_velocity_estimator.h"
#include "zoltlib/utilities/test_scene.h"

namespace ostrel {
namespace {

using glm::vec3;
using Components = SceneTest;

// Each root is turned into a full path and back, and both root and leaf must survive. For
// StreamingAssets this depends on its being tried before DataPath.
TEST_F(Components, PathsFindTheirRoot) {
    using enum ZoltDataPath::Root;
    for (const auto root : {StreamingAssets, DataPath, PersistentData, TemporaryCache}) {
        const ZoltDataPath found = ZoltDataPath::FromFullPath(ZoltDataPath{root, "a/b"}.GetFullPath());
        EXPECT_TRUE(found.m_root == root && found.m_leaf == "a/b") << static_cast<int>(root);
    }
    EXPECT_EQ(ZoltDataPath().GetFullPath(), ".");
    EXPECT_EQ(ZoltDataPath::FromFullPath("/elsewhere/a").m_root, Absolute);
    // The leaf brings its own leading slash, and GetFullPath() must not add a second one.
    const ZoltDataPath deep{PersistentData, "/a/b"};
    deep.CreateDirectory();
    EXPECT_TRUE(engine::FolderExists(machine.application.FilesFolder() + "/a/b"));
    // Area numbers wrap at 32: 33 & 31 is 1, and the mask 2 has just bit 1 set.
    EXPECT_TRUE(NavmeshAreaMask{2}.Contains(33));
}

TEST_F(Components, VelocityIsAveragedAndAFrameWithoutTimeIsNoSample) {
    engine::Object& ball = Node("ball");
    auto& estimator = *ball.Add<ZoltVelocityEstimator>();
    // With a window of 0 no turns are averaged and the angular velocity stays zero.
    estimator.angularVelocityAverageFrames = 0;
    estimator.StartEstimation();
    // From 0 the ball moves by 1, 2 and 3, which at 0.25 s a step is 4, 8 and 12 a second, with a
    // mean of 8. The acceleration leaves out the newest sample: (8 - 4) / 0.25 = 16.
    for (const float x : {1.0f, 3.0f, 6.0f}) {
        ball.GetTransform().position.x = x;
        Step();
    }
    // A step of no duration must leave the estimates as they were.
    Step(1, 0);
    EXPECT_THAT(estimator.velocity, IsAt(vec3(8, 0, 0)));
    EXPECT_THAT(estimator.acceleration, IsAt(vec3(16, 0, 0)));
    EXPECT_THAT(estimator.angularVelocity, IsAt(vec3(0)));

    estimator.angularVelocityAverageFrames = 2;
    estimator.StartEstimation();
    // Each step turns by 90 degrees, half a pi in 0.25 s, hence two pi a second about y. The ball
    // stands still and the restart dropped the earlier samples, so the velocity is zero.
    for (const float degrees : {90.0f, 180.0f, 270.0f}) {
        ball.GetTransform().SetEulerDegrees({0, degrees, 0});
        Step();
    }
    EXPECT_THAT(estimator.angularVelocity, IsAt(vec3(0, 2 * glm::pi<float>(), 0)));
    EXPECT_THAT(estimator.localAngularVelocity(), IsAt(estimator.angularVelocity));
    EXPECT_THAT(estimator.velocity, IsAt(vec3(0)));
    estimator.StopEstimation();
    EXPECT_TRUE(estimator.angularVelocity == vec3(0) && !estimator.isEstimating());
}

TEST_F(Components, SmallOnesActOnTheirObject) {
    engine::Object& lamp = Cube();
    auto& lights = *lamp.Add<ZoltLightMaskController>();
    lights.rendLight = lamp.Get<engine::MeshRenderer>();
    lights.states = {{"alarm", {1}, {1, 0, 0, 1}, ZoltLightMaskController::LIGHTSTATE::Pulsing}};
    // Names are compared without regard to case. OnStart() later leaves this state alone, since
    // `setStateAtStart` is still -1.
    lights.SetState("ALARM");
    Add<ParentingModifier>(Node("post", {1, 0, 0}), [&](auto& modifier) { modifier.target = &lamp; });
    engine::Object& shade = Node("shade", {9, 0, 0});
    Add<ParentingModifier>(shade, [&](auto& modifier) {
        modifier.target = &lamp;
        modifier.mode = ParentingModifier::MODE::SetAsChildOf;
        modifier.useWorldPosition = false;
        modifier.localPosOffset = {0, 2, 0};
    });
    Node("scaffold").Add<DestroyOnPlay>();
    const auto* label = lamp.Add<engine::Label>();
    lamp.Add<ZoltText>()->catalogKey = "unknown";
    Step(2);
    // Two steps make 0.5 s, where the pulse is halfway up. Channel 1 is the property numbered 2.
    EXPECT_EQ(lights.rendLight->SharedMaterial()->GetColour("_EmissionColor2").r, 0.5f);
    // The lamp became a child of the post at x = 1 but kept its place in the world, so its local x
    // is 0 - 1.
    EXPECT_THAT(lamp.GetTransform().position, IsAt(vec3(-1, 0, 0)));
    EXPECT_TRUE(shade.Parent() == &lamp && shade.GetTransform().position == vec3(0, 2, 0));
    EXPECT_FALSE(machine.scene.Find("scaffold"));
    EXPECT_EQ(label->Text(), "[unknown]");
    lights.debugStateIndex = 0;
    lights.DBGCMD_SETSTATE();
    // Channel 7 is clamped to 3, and the start state 9 to 0, the index of the single state.
    lights.states[0].channels = {7, 1};
    lights.setStateAtStart = 9;
    lights.OnValidate();
    EXPECT_EQ(lights.states[0].label, "ALARM: Pulsing [3,1]");
    EXPECT_EQ(lights.setStateAtStart, 0);
    lights.SetState("none of them");
    EXPECT_EQ(lights.rendLight->SharedMaterial()->GetColour("_EmissionColor2"), engine::kBlack);
}

TEST_F(Components, AMirroredCameraDrawsIntoItsTextureThroughFog) {
    const auto device = engine::Device::CreateOffscreen();
    Cube({1, 0, 0});
    engine::Object& eye = Node("eye", {0, 0, -4});
    eye.Add<engine::SceneCamera>()->ground = engine::kBlack;
    const auto picture = eye.Add<ZoltCameraToRenderTexture>()->rt = std::make_shared<engine::RenderTarget>(40, 40);
    Step();
    const int clear = picture->ReadBack().At(11, 20).r;
    EXPECT_GT(clear, 100);
    eye.Add<ZoltCameraMirroring>();
    engine::SceneSettings::Self()->SetFog(true, engine::kBlack);
    Step();
    // In a picture 40 wide, mirroring moves column 11 to 39 - 11 = 28. Ground and fog are both
    // black, so the old place is empty and the cube is dimmed.
    EXPECT_EQ(picture->ReadBack().At(11, 20).r, 0);
    EXPECT_NEAR(picture->ReadBack().At(28, 20).r, clear * 0.83, 8);
    eye.Destroy();
    Step();
}

TEST_F(Components, AListIsFilledFromItsTemplate) {
    struct Row : engine::Template {
        engine::Object* Build(engine::Object& parent) const override {
            engine::Object* row = parent.AddChild("row", false);
            row->AddChild("title")->Add<engine::Label>();
            row->AddChild("icon")->Add<engine::RawImage>();
            row->Add<engine::Button>();
            return row;
        }
    };
    engine::Object& menu = Node("menu");
    EXPECT_FALSE(LayoutHelper(menu).AddElement({}, {}));
    menu.Add<LayoutHelper::Container>()->ELEMENT = std::make_shared<Row>();
    LayoutHelper helper(menu);
    // An entry without a value is skipped before its child is looked up, so the missing child is
    // no error here.
    helper.AddElement({}, {{"absent", {}}});
    EXPECT_FALSE(Logged("Child not found"));
    helper.AddElement({}, {{"absent", std::string("x")}, {"title", std::string("Play")}});
    EXPECT_EQ(menu.Find("1/title")->Get<engine::Label>()->Text(), "Play");
    EXPECT_TRUE(Logged("Child not found in LayoutHelper: absent"));
    bool isPressed = false;
    const auto picture = engine::MakeShared<engine::Texture>(engine::Picture(1, 1));
    const engine::Object* last = helper.AddElement("last", {{"", std::function([&] { isPressed = true; })},
                                                            {"gone", engine::Shared<engine::Texture>()},
                                                            {"icon", picture}});
    last->Get<engine::Button>()->onClick.Raise();
    EXPECT_TRUE(isPressed && last->Find("icon")->Get<engine::RawImage>()->GetTexture() == picture);
    EXPECT_FALSE(Logged("LayoutHelper: gone"));
    helper.Clear();
    EXPECT_EQ(menu.ChildCount(), 0);
}

TEST_F(Components, HoldingTheKeysSwapsTheDisplaysOnce) {
    auto* displays = new engine::RecordingDisplays;
    // The application owns the object from here on; the raw pointer is kept to change and read the
    // record.
    machine.application.displays.reset(displays);
    displays->sizes.push_back({800, 600});
    engine::Object& alone = Node("alone");
    alone.Add<ZoltMultiScreenElement>();
    Step();
    EXPECT_FALSE(alone.Get<ZoltMultiScreenElement>()) << "nobody to tell";
    EXPECT_EQ(Node("manager").Add<ZoltScreensManager>()->GetSwapKeyString(), "alt+s");
    engine::Object& desk = machine.interface.AddCanvas(machine.scene, "desk");
    desk.Add<ZoltMultiScreenElement>()->type = ZoltScreensManager::DISPLAYTYPE::Operator;
    Step();
    EXPECT_EQ(displays->activated, std::vector{1});
    EXPECT_EQ(machine.interface.CanvasesBackToFront(1).size(), 1u);
    Hold(engine::Key::LeftAlt);
    Hold(engine::Key::S);
    // The keys stay held until the end of the test. This step swaps once and takes the operator's
    // canvas from 1 to 0.
    Step();
    EXPECT_EQ(desk.Get<engine::Canvas>()->Display(), 0);

    auto& manager = *ZoltScreensManager::Self();
    engine::Object& eye = Node("eye");
    const auto* camera = eye.Add<engine::SceneCamera>();
    eye.Add<ZoltMultiScreenElement>();
    Step();
    // The game display is still 1 although the keys were held during another step, so holding them
    // did not swap again.
    EXPECT_EQ(camera->targetDisplay, 1);
    manager.SwapMonitors();
    EXPECT_EQ(camera->targetDisplay, 0);
    eye.Destroy();
    Step();
    EXPECT_TRUE(manager.gameCameras.empty());
    for (const int written : {3, -1}) {
        manager.SetGameDisplay(written);
        EXPECT_EQ(manager.gameDisplay(), written > 0);
    }
    displays->sizes.pop_back();
    EXPECT_FALSE(manager.detectAndActivateMonitors());
}

}  // namespace
}  // namespace ostrel
