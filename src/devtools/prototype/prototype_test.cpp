#include <gmock/gmock.h>

#include "devtools/prototype/camera_controller.h"
#include "devtools/prototype/configurator.h"
#include "devtools/prototype/poc_config.h"
#include "devtools/prototype/prototype_scenes.h"
#include "devtools/prototype/shader_tools.h"
#include "devtools/prototype/shirt_model.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/platform/headless.h"
#include "foundation/foundation_panels.h"
#include "refdata/colors/color_manager.h"

namespace ostrel {
namespace {

constexpr engine::Colour kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

struct Prototype : testing::Test {
    engine::Headless machine;
    engine::Shared<engine::Material> material = engine::MakeShared<engine::Material>(engine::Shader::Solid);

    engine::Object& AddSample(const std::string& name) {
        engine::Object& sample = *machine.scene.AddChild(name);
        sample.Add<engine::MeshRenderer>()->SetMaterials({material});
        return sample;
    }
    void PressSpace() {
        using Kind = engine::InputEvent::Kind;
        for (const Kind kind : {Kind::KeyDown, Kind::KeyUp})
            machine.interface.GetInput().Add({.kind = kind, .key = engine::Key::Space});
        machine.Step();
    }
};

TEST_F(Prototype, ThePaletteColoursTheChosenSlotAndNoOther) {
    RegisterFoundationPanels();
    RegisterToolParts();
    RegisterPrototypePanels();
    machine.scene.AddChild("Colors")->Add<ColorManager>();
    AddPrototypeScene(machine.scene);
    auto& configurator = *prototype::Configurator::Self();
    prototype::Shirt& shirt = *configurator.shirt;
    shirt.GetObject().DestroyComponent(*shirt.Get<prototype::ShirtModel>());  // there are no bundles here
    machine.Step();

    configurator.OnPaletteSelection(1);
    configurator.OnSelectBodyColor(1);
    configurator.OnPaletteSelection(2);
    configurator.CloseColorsPanel();
    configurator.OnPaletteSelection(3);
    EXPECT_EQ(shirt.GetBodyColor(0), engine::kWhite);
    EXPECT_EQ(shirt.material->GetColour("_SleeveColor"), configurator.palette[2]);

    configurator.SetTemplate("STRIPE");
    configurator.OnSelectTemplateColor(1);
    configurator.SetTemplate("SASH");  // it has one colour
    configurator.OnPaletteSelection(4);
    configurator.SetTemplate("STRIPE");
    EXPECT_NE(shirt.GetTemplateColor(1), configurator.palette[4]);
}

TEST_F(Prototype, ATemplateFillsItsMissingMasksWithBlack) {
    auto& applicator = *AddSample("Shirt").Add<PocTemplateApplicator>();
    applicator.SetTemplate("AURORA_mark");
    EXPECT_EQ(material->GetFloat("_UseTemplate"), 1);
    EXPECT_NE(material->GetTexture("_TemplateMask_1"), PocConfig::Self().blackTexture);
    EXPECT_EQ(material->GetTexture("_TemplateMask_4"), PocConfig::Self().blackTexture);
    applicator.SetTemplate("Aurora_Unknown");
    EXPECT_EQ(material->GetFloat("_UseTemplate"), 1);
    applicator.SetTemplate("Aurora_Plain");
    EXPECT_EQ(material->GetFloat("_UseTemplate"), 0);

    applicator.SetColor_Three(kRed);
    applicator.SetColor(4, kBlue);
    EXPECT_EQ(material->GetColour("_TemplateColor_three"), kRed);
    EXPECT_EQ(material->GetColour("_TemplateColor_four"), engine::kTransparent);
}

TEST_F(Prototype, FontsHaveNamesForTheExport) {
    EXPECT_EQ(PocConfig::Self().GetFontExportName("Bebas Neue"), "BebasNeue-Bold");
    EXPECT_EQ(PocConfig::Self().GetFontExportName("bebas neue"), "AgencyFB-Bold");
}

TEST_F(Prototype, TheGradientHasABandForEachColour) {
    auto& colorizer = *AddSample("My AURORA shirt").Add<OstrelShaderColorizer>();
    colorizer.colorList = {kRed, engine::kWhite, kBlue, engine::kBlack};
    colorizer.SetColor("_NoSuchArea", kGreen);
    EXPECT_TRUE(engine::LogBook::Shared().Has(engine::LogLevel::Info, "_NoSuchArea - index: -1"));
    colorizer.SetColor("_2_SleeveColor", kGreen);

    const engine::Picture& gradient = colorizer.colorGradientTexture->Pixels();
    int x = 0;
    for (const engine::Colour& color : {kRed, kRed, kGreen, kBlue, kBlue, kBlue, engine::kBlack, engine::kBlack}) {
        EXPECT_EQ(gradient.At(x, 0), engine::ToPixel(color)) << x;
        ++x;
    }
    EXPECT_TRUE(engine::FileExists(engine::JoinPath(machine.application.FilesFolder(), "colGrad.png")));
    EXPECT_FALSE(material->GetTexture("_TextureSample0"));  // it has a copy of its own
}

TEST_F(Prototype, AnInterruptedChangeOfLightGoesBackFromWhereItStands) {
    auto& animator = *machine.scene.AddChild("Lights")->Add<engine::Animator>();
    for (const char* state : {"NewState", "DarkSet", "LightSet"}) animator.AddState({.name = state});
    engine::Object& arm = *machine.scene.AddChild("Rig");
    arm.AddChild("Camera");
    auto& rig = *arm.Add<prototype::CameraController>();
    rig.LightRigOrigin = &animator.GetObject();

    PressSpace();
    machine.Run(0.25);
    ASSERT_TRUE(animator.CurrentState().IsName("DarkSet"));
    PressSpace();
    EXPECT_TRUE(animator.CurrentState().IsName("LightSet"));
    EXPECT_NEAR(animator.CurrentState().normalizedTime, 0.7f, 0.06f);

    rig.zoomI = 1;
    machine.Run(1);
    EXPECT_NEAR(rig.GetRotation(), 13, 1);
    EXPECT_FLOAT_EQ(rig.cam().fieldOfView, rig.MinFocal);
    EXPECT_FLOAT_EQ(rig.cam().position.y, rig.MaxUp);
}

}  // namespace
}  // namespace ostrel
