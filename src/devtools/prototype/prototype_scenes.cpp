#include "devtools/prototype/prototype_scenes.h"

#include "devtools/prototype/camera_controller.h"
#include "devtools/prototype/configurator.h"
#include "devtools/prototype/prototype_controls.h"
#include "devtools/prototype/shader_tools_panel.h"
#include "devtools/prototype/shirt_model.h"
#include "engine/core/text/numbers.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "refdata/colors/color_manager.h"

namespace ostrel {
namespace {

engine::Object& AddLightRig(engine::Object& scene, engine::Graphic& dome) {
    engine::Object& rig = *scene.AddChild("Lights");
    rig.Add<prototype::PointLight>();
    rig.Add<prototype::PointLightFixer>();
    auto* ambient = rig.Add<prototype::AmbientLight>();
    auto* cloth = rig.Add<EditShaderParams>();
    const auto dim = [ambient, cloth, &dome](float darkness) {
        ambient->AmbientLightValue = glm::mix(1.0f, 0.5f, darkness);
        cloth->Brightness = engine::ClothLook().brightness * ambient->AmbientLightValue;
        dome.SetColour(engine::kBlack.WithAlpha(0.9f * darkness));
    };
    dim(0);
    auto& animator = *rig.Add<engine::Animator>();
    animator.AddState({.name = "NewState"});
    animator.AddState({.name = "DarkSet", .pose = dim});
    animator.AddState({.name = "LightSet", .pose = [dim](float time) { dim(1 - time); }});
    return rig;
}

}  // namespace

void RegisterPrototypePanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<prototype::Configurator>("PrototypeConfigurator");
    panels.AddComponent<prototype::ColorsPanel>("ColorsPanel");
    panels.AddComponent<prototype::ColorBox>("ColorBox");
    panels.AddComponent<prototype::TemplateButton>("TemplateButton");
    panels.AddComponent<prototype::ToggleBehaviour>("ToggleBehaviour");
    panels.AddComponent<ShaderToolsPanel>("ShaderToolsPanel");
}

void AddPrototypeScene(engine::Object& scene) {
    engine::Object& stage = *scene.AddChild("Shirt");
    auto* shirt = stage.Add<prototype::Shirt>();
    stage.Add<prototype::ShirtModel>();

    engine::Object& canvas = engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, "Canvas");
    auto& configurator = *engine::Panels::Self().Load<prototype::Configurator>("ToolsPrototype", canvas);
    configurator.shirt = shirt;
    for (const ColorData& color : ColorManager::Self()->GetColorListFromOstrelCFPalette()) {
        configurator.palette.push_back(color.color);
        configurator.paletteNumbers.push_back(engine::IntOrZero(color.pantoneId));
    }

    engine::Object& arm = *scene.AddChild("Camera rig");
    arm.AddChild("Camera");
    auto* rig = arm.Add<prototype::CameraController>();
    rig->SetRotation(180);  // the front
    rig->LightRigOrigin = &AddLightRig(scene, *canvas.FindDeep("BackgroundDome")->Get<engine::Graphic>());
}

void AddShaderToolsScene(engine::Object& scene) {
    engine::Object& canvas = engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, "Canvas");
    engine::Panels::Self().Load<ShaderToolsPanel>("ToolsShaders", canvas)->Init(scene);
}

}  // namespace ostrel
