#include <gmock/gmock.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/world.h"
#include "engine/gfx/device.h"
#include "engine/gfx/render_target.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/gfx/stage/scene_view.h"

namespace engine {
namespace {

TEST(Camera, FindsPointsOnThePictureAndBack) {
    Camera camera;
    camera.position = {1, 2, 5};
    camera.LookAt({0, 1, 0});
    for (bool isOrthographic : {false, true})
        for (glm::vec2 free : {glm::vec2{1, 1}, {0.7f, 0.9f}}) {
            camera.isOrthographic = isOrthographic;
            camera.viewportMax = free;
            const glm::vec3 middle = camera.ToPicture({0, 1, 0}, 1.6f);
            EXPECT_NEAR(glm::distance(glm::vec2(middle), free / 2.0f), 0, 1e-5f);
            EXPECT_NEAR(middle.z, std::sqrt(27.0f), 1e-4f);
            const glm::vec3 world{0.3f, 1.4f, -0.2f}, seen = camera.ToPicture(world, 1.6f);
            EXPECT_NEAR(glm::distance(camera.FromPicture(seen, 1.6f), world), 0, 1e-4f);
            const glm::vec4 clip = camera.ToClip(1.6f) * glm::vec4(world, 1);
            EXPECT_NEAR(glm::distance(glm::vec2(clip) / clip.w * 0.5f + 0.5f, glm::vec2(seen)), 0, 1e-5f);
            const Ray ray = camera.RayThrough(glm::vec2(seen), 1.6f);
            EXPECT_NEAR(glm::length(glm::cross(world - ray.origin, ray.direction)), 0, 1e-4f);
        }
    const glm::vec3 before = camera.position;
    camera.RotateAround({0, 1, 0}, {0, 1, 0}, 90);
    EXPECT_NEAR(glm::distance(camera.position, glm::vec3(5, 2, -1)), 0, 1e-5f);
    EXPECT_NEAR(glm::length(camera.position), glm::length(before), 1e-5f);
}

TEST(Material, IsSharedUntilCopied) {
    Shared<Material> shared = MakeShared<Material>(Shader::Cloth);
    const Shared<Material> other = shared;
    shared->SetColour("_AreaColor", {1, 0, 0, 1});
    shared->SetFloat("_NobodyReadsThis", 3);
    EXPECT_EQ(other->GetColour("_AreaColor"), (Colour{1, 0, 0, 1}));
    const Shared<Material> copy = shared->Copy();
    copy->SetColour("_AreaColor", {0, 1, 0, 1});
    EXPECT_EQ(shared->GetColour("_AreaColor"), (Colour{1, 0, 0, 1}));
    EXPECT_EQ(copy->GetFloat("_NobodyReadsThis"), 3);

    EXPECT_EQ(shared->GetFloat("Cloth_Test", 7), 7);
    Material::SetGlobalFloat("Cloth_Test", 8);
    EXPECT_EQ(shared->GetFloat("Cloth_Test", 7), 8);
    shared->SetFloat("Cloth_Test", 9);
    EXPECT_EQ(shared->GetFloat("Cloth_Test", 7), 9);

    const unsigned version = shared->Version();
    shared->SetFloat("Cloth_Test", 9);
    EXPECT_EQ(shared->Version(), version) << "the same value is no change";
    shared->SetTexture("_Loghi", MakeShared<Texture>());
    EXPECT_GT(shared->Version(), version);
}

// One square of cloth, a metre wide, that faces the camera.
class Stage : public ::testing::Test {
protected:
    Stage() {
        if (!device) return;
        view.camera.position = {0, 0, 3};
        view.ground = StageGround::None;
        model.nodes.push_back({"SHIRT_BODY", -1, {}, {1, 0, 0, 0}, glm::vec3(1), Mesh::Quad()});
        cloth = MakeShared<Material>(Shader::Cloth);
        cloth->SetColour("_AreaColor", Colour::FromHex("C8102E").value());
        shirt = AddModel(world.Root(), "shirt", model, cloth);
        renderer = shirt->Find("SHIRT_BODY")->Get<MeshRenderer>();
    }
    void SetUp() override { ASSERT_TRUE(device); }
    Pixel Middle() { return view.TakePicture(64, 64).At(32, 32); }

    std::unique_ptr<Device> device = Device::CreateOffscreen();
    World world;
    SceneView view{world.Root()};
    Model model;
    Shared<Material> cloth;
    Object* shirt = nullptr;
    MeshRenderer* renderer = nullptr;
};

void ExpectNear(Pixel seen, Pixel wanted, int tolerance) {
    for (auto channel : {&Pixel::r, &Pixel::g, &Pixel::b, &Pixel::a})
        EXPECT_NEAR(seen.*channel, wanted.*channel, tolerance) << testing::PrintToString(wanted);
}

TEST_F(Stage, ShowsColoursAsTheyAre) {
    for (const char* hex : {"C8102E", "14264B", "FFEB4D", "0F6B42", "9BA3AF", "16181F", "F2F2F2"}) {
        const Colour colour = Colour::FromHex(hex).value();
        cloth->SetColour("_AreaColor", colour);
        ExpectNear(Middle(), ToPixel(colour), 20);
    }
    shirt->GetTransform().SetEulerDegrees({0, 0, 10});
    const Picture picture = view.TakePicture(64, 64);
    EXPECT_EQ(picture.At(1, 1), Pixel{});
    EXPECT_TRUE(std::ranges::any_of(picture.Pixels(), [](Pixel p) { return p.a > 0 && p.a < 255; }))
        << "no smooth edge";
}

TEST_F(Stage, WhiteClothIsDarkerThanTheGroundWhereItTurnsAway) {
    view.ground = StageGround::Stage;
    cloth->SetColour("_AreaColor", kWhite);
    EXPECT_GT(Middle().g, 232) << "and white where it faces the viewer";
    for (glm::vec3 turn : {glm::vec3{0, 70, 0}, {0, -70, 0}, {70, 0, 0}, {-70, 0, 0}}) {
        shirt->GetTransform().SetEulerDegrees(turn);
        EXPECT_LT(Middle().g, 225) << turn.x << " " << turn.y;
    }
}

TEST_F(Stage, WhatReachesTheFloorStandsOnItsShadow) {
    view.ground = StageGround::Stage;
    const auto groundBesideFoot = [&](float floor) {
        shirt->GetTransform().position.y = floor + 0.5f;
        view.camera.position = {0, floor + 0.5f, 4};
        const glm::vec3 seen = view.camera.ToPicture({0.55f, floor, 0}, 1);
        return view.TakePicture(200, 200).At(static_cast<int>(seen.x * 200), static_cast<int>(seen.y * 200)).g;
    };
    EXPECT_LT(groundBesideFoot(0), groundBesideFoot(1) - 12);
}

TEST_F(Stage, PaintsTemplateAndPatchesOverTheArea) {
    Picture slots(2, 1, {255, 0, 0, 0});
    slots.At(1, 0) = {0, 0, 0, 255};
    cloth->SetColour("_AreaColor", {0, 0, 0, 1});
    cloth->SetTexture("_TemplateMask_0",
                      MakeShared<Texture>(slots, TextureOptions{.filter = Filter::Nearest, .isData = true}));
    cloth->SetVector("_TemplatePositionSize", {0, -1, 1, 2});  // over the upper half
    cloth->SetColour("_TemplateColor_0", {1, 0, 0, 1});
    cloth->SetColour("_TemplateColor_3", {0, 0, 1, 1});
    Picture patch(4, 4);
    patch.At(0, 0) = {0, 255, 0, 255};
    cloth->SetTexture("_Loghi", MakeShared<Texture>(patch, TextureOptions{.filter = Filter::Nearest}));
    const Picture picture = view.TakePicture(200, 200);
    const auto at = [&](float u, float v) {  // on the cloth
        const glm::vec3 seen = view.camera.ToPicture({u - 0.5f, v - 0.5f, 0}, 1);
        return picture.At(static_cast<int>(seen.x * 200), static_cast<int>(seen.y * 200));
    };
    ExpectNear(at(0.2f, 0.8f), {235, 20, 20, 255}, 25);
    ExpectNear(at(0.8f, 0.8f), {20, 20, 235, 255}, 25);
    ExpectNear(at(0.8f, 0.2f), {15, 15, 15, 255}, 15);
    ExpectNear(at(0.1f, 0.1f), {20, 235, 20, 255}, 25);
}

// What all pixels of a mask share takes no memory on the device, and is there all the same.
TEST_F(Stage, MasksKeepTheirFourChannels) {
    const Colour red{1, 0, 0, 1}, blue{0, 0, 1, 1};
    const struct {
        Pixel left, right;
        Colour seen;
    } cases[] = {
        {{255, 0, 0, 0}, {255, 9, 0, 0}, red},     {{255, 0, 0, 255}, {255, 9, 0, 255}, blue},
        {{255, 0, 255, 0}, {255, 9, 255, 0}, red}, {{255, 0, 0, 255}, {255, 0, 0, 254}, blue},
        {{255, 0, 7, 0}, {255, 0, 7, 0}, red},
    };
    cloth->SetColour("_TemplateColor_0", red);
    cloth->SetColour("_TemplateColor_3", blue);
    for (const auto& c : cases) {
        const Picture mask(2, 2, {c.left, c.right, c.left, c.right});
        const Shared<Texture> texture = MakeShared<Texture>(mask, TextureOptions{.isData = true});
        cloth->SetTexture("_TemplateMask_0", texture);
        ExpectNear(Middle(), ToPixel(c.seen), 40);
        EXPECT_EQ(texture->Pixels(), mask);
    }
}

TEST_F(Stage, DrawsInnerFacesOnlyWithTheirOwnMaterial) {
    shirt->GetTransform().SetEulerDegrees({0, 180, 0});
    EXPECT_EQ(Middle().a, 0);
    const Shared<Material> inside = MakeShared<Material>(Shader::ClothInside);
    inside->SetColour("_AreaColor", {0, 0, 1, 1});
    renderer->SetMaterials({cloth, inside});
    EXPECT_EQ(Middle().a, 255);
    EXPECT_GT(Middle().b, 100);
    EXPECT_LT(Middle().r, 40);
    renderer->SetEnabled(false);
    EXPECT_EQ(Middle().a, 0);
}

TEST_F(Stage, GivesTheSameBytesForTheSameScene) {
    view.ground = StageGround::Stage;
    const Picture first = view.TakePicture(300, 200);
    view.camera.position.x = 1;
    EXPECT_NE(view.TakePicture(300, 200), first);
    view.camera.position.x = 0;
    EXPECT_EQ(view.TakePicture(300, 200), first);
    device.reset();
    EXPECT_TRUE(view.TakePicture(300, 200).IsEmpty());
    device = Device::CreateOffscreen();
    EXPECT_EQ(view.TakePicture(300, 200), first);
}

TEST_F(Stage, DrawsAPictureOnceAndOnlyWhatIsSeen) {
    const auto frames = [&](int count) {
        int drawn = 0;
        while (count--) drawn += view.Update(200, 100);
        return drawn;
    };
    EXPECT_EQ(frames(20), 1) << "a new picture";
    EXPECT_TRUE(view.IsAtRest());
    cloth->SetFloat("_NobodyReadsThis", 0);
    EXPECT_EQ(frames(10), device->IsSoftware() ? 2 : 1) << "one change of colour: quickly, then in full";
    for (int i = 0; i < 5; ++i) {
        view.camera.position.x += 0.1f;
        EXPECT_TRUE(view.Update(200, 100));
        EXPECT_EQ(view.IsAtRest(), !device->IsSoftware());
    }
    view.camera.position.x += 0.1f;
    EXPECT_TRUE(view.Update(200, 100, true));
    EXPECT_TRUE(view.IsAtRest());
    frames(10);
    EXPECT_TRUE(view.IsAtRest());
    EXPECT_EQ(frames(10), 0);
    const std::weak_ptr<Material> material = cloth.Owner();
    cloth = {};
    shirt->Destroy();
    world.Step(0);
    EXPECT_TRUE(material.expired()) << "the view must not keep a product that is gone";
    frames(10);
    EXPECT_EQ(frames(10), 0);
    EXPECT_EQ(view.Colours()->Pixels().At(100, 50), Pixel{});
}

TEST_F(Stage, AMovingPictureShowsNothingOfTheOneBefore) {
    RenderTarget target(300, 200);
    const auto smallAfterLarge = [&](const Colour& large) {
        for (const auto& [distance, colour] : {std::pair(2.0f, large), std::pair(5.0f, kWhite)}) {
            view.camera.position.z = distance;
            cloth->SetColour("_AreaColor", colour);
            view.Draw(target, StageQuality::Moving);
        }
        return target.ReadBack();
    };
    const Picture afterRed = smallAfterLarge({1, 0, 0, 1});
    EXPECT_TRUE(smallAfterLarge({0, 0, 1, 1}) == afterRed);
}

TEST_F(Stage, DrawsNothingUnwatchedUntilSomebodyLooks) {
    SceneView::SetWatched(false);
    EXPECT_TRUE(view.Update(64, 64));
    const Shared<Texture> colours = view.Colours();
    for (int i = 0; i < 5; ++i) {
        view.camera.position.x += 0.01f;
        EXPECT_TRUE(view.Update(64, 64));
        EXPECT_FALSE(view.Update(64, 64));
    }
    EXPECT_TRUE(colours->Pixels().IsEmpty());
    SceneView::FinishAll();
    EXPECT_EQ(colours->Pixels(), view.TakePicture(64, 64));
    EXPECT_TRUE(view.IsAtRest());
    SceneView::SetWatched(true);
}

TEST_F(Stage, LaysPicturesOverOneAnotherByOrderThenDistance) {
    shirt->Destroy();
    struct Layer {
        Pixel colour;
        float z;
        int order;
    };
    const auto show = [&](std::vector<Layer> layers) {
        for (const Layer& layer : layers) {
            const Shared<Material> material = MakeShared<Material>(Shader::Picture);
            material->SetTexture("_MainTex", MakeShared<Texture>(Picture(2, 2, layer.colour)));
            material->SetOrder(layer.order);
            Object* object = world.Root().AddChild("picture");
            object->GetTransform().position.z = layer.z;
            object->Add<MeshRenderer>(Mesh::Quad())->SetMaterials({material});
        }
        const Pixel seen = Middle();
        while (world.Root().ChildCount()) world.Root().Child(0)->Destroy();
        return seen;
    };
    const Pixel red{200, 10, 20, 255}, blue{1, 2, 253, 255}, half{0, 255, 0, 128};
    EXPECT_EQ(show({{red, 0, 0}}), red) << "bytes pass unchanged";
    EXPECT_EQ(show({{red, 0.1f, 0}, {blue, 0, 0}}), red);
    EXPECT_EQ(show({{red, 0, 1}, {blue, -0.1f, 0}}), red);
    ExpectNear(show({{half, 0, 0}}), half, 1);
    ExpectNear(show({{half, 0.1f, 0}, {red, 0, 0}}), {100, 133, 10, 255}, 1);
}

TEST_F(Stage, IsHitWhereItIsSeen) {
    shirt->GetTransform().position = {0.5f, 0, 0};
    const auto hit =
        HitScene(world.Root(), view.camera.RayThrough(glm::vec2(view.camera.ToPicture({0.75f, 0.25f, 0}, 2)), 2));
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->renderer, renderer);
    EXPECT_NEAR(glm::distance(hit->uv, glm::vec2(0.75f, 0.75f)), 0, 1e-4f);
    EXPECT_FALSE(HitScene(world.Root(), view.camera.RayThrough({0.1f, 0.1f}, 2)));
}

}  // namespace
}  // namespace engine
