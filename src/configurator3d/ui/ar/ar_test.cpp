#include "configurator3d/core/configurator_test.h"
#include "configurator3d/ui/ar/ar_platform.h"
#include "configurator3d/ui/ar/ar_setup.h"
#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "engine/gfx/stage/mesh_renderer.h"

namespace ostrel {
namespace {

struct ArPreview : ConfiguratorTest {
    ARSetup* setup = nullptr;

    ArPreview() {
        RegisterConfiguratorPanels();
        setup = AddScreen<ARSetup>(machine.scene, "ConfiguratorAR", layers::kFilm);
    }
    void Touch(glm::vec2 pixel) {
        using Kind = engine::InputEvent::Kind;
        for (const Kind kind : {Kind::PointerMove, Kind::PointerDown, Kind::PointerUp}) {
            machine.interface.GetInput().Add({.kind = kind, .position = pixel});
            machine.Step();
        }
    }
    bool IsDrawn(Type type) const {
        const engine::Object& model = configurator->GetCurrentCustomProductBehaviour(type)->GetObject();
        return model.GetInChildren<engine::MeshRenderer>()->IsActive();
    }
};

TEST_F(ArPreview, ADesktopSaysThatItHasNone) {
    ASSERT_TRUE(Open("S1"));
    setup->ToggleAR();
    EXPECT_TRUE(texts.Has("AR_NOT_SUPPORTED_ON_DEVICE"));
    EXPECT_FALSE(setup->IsOpen());
}

TEST_F(ArPreview, TheModelStandsWhereTheFloorIsTouchedAndFacesTheCamera) {
    ScriptedArPlatform device;
    ASSERT_TRUE(Open("S1"));
    setup->ToggleAR();
    machine.Step();
    Touch({960, 1000});
    EXPECT_FALSE(setup->Preview()->Placed()) << "that is the wall";

    const glm::vec3 spot{1, 0, 0.5f};
    Touch(glm::vec2(device.camera.ToPicture(spot, 16 / 9.0f)) * glm::vec2(1920, 1080));
    const ArManager::Placement placed = setup->Preview()->Placed().value();
    EXPECT_NEAR(glm::distance(placed.position, spot), 0.001f, 0.0005f);
    const glm::vec3 towardsCamera = glm::normalize((device.camera.position - spot) * glm::vec3(1, 0, 1));
    EXPECT_NEAR(glm::distance(placed.rotation * glm::vec3(0, 0, 1), towardsCamera), 0, 0.001f);

    Touch({960, 76});
    EXPECT_EQ(setup->Preview()->Placed()->position, placed.position) << "the button lies over the floor";
}

TEST_F(ArPreview, TheConfiguratorIsAsItWasAfterwards) {
    ScriptedArPlatform device;
    ASSERT_TRUE(Open("S1") && AddProduct("H1"));
    setup->ToggleAR();
    EXPECT_TRUE(device.isTracking && IsDrawn(Type::SHIRT) && IsDrawn(Type::SHORTS));
    setup->ToggleAR();
    EXPECT_TRUE(!device.isTracking && !IsDrawn(Type::SHIRT) && IsDrawn(Type::SHORTS));

    setup->ToggleAR();
    configurator->CloseConfigurator(true);
    EXPECT_FALSE(device.isTracking || setup->IsOpen());
}

}  // namespace
}  // namespace ostrel
