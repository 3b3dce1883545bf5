#include "devtools/prototype/shader_tools_panel.h"

#include "configurator3d/core/stage_camera.h"
#include "devtools/prototype/poc_config.h"
#include "devtools/prototype/shirt_model.h"
#include "engine/core/text/text.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/ui/controls/slider.h"

namespace ostrel {

void ShaderToolsPanel::Init(engine::Object& scene) {
    const PocConfig& config = PocConfig::Self();
    m_material = engine::MakeShared<engine::Material>(engine::Shader::Solid);
    const auto addSample = [&](const std::string& name) {
        engine::Object* sample = scene.AddChild(name);
        sample->Add<engine::MeshRenderer>()->SetMaterials({m_material});
        return sample;
    };

    auto* applicator = addSample("Templates")->Add<PocTemplateApplicator>();
    applicator->Colors.fill(engine::kWhite);
    for (const POCTemplate& design : config.AllowedTemplates) templates->AddOption(design.Name());
    templates->SetIndexWithoutNotify(0);

    const AreaRemapping& areas = config.areaRemappings.at(0);
    auto* colorizer = addSample(areas.modelName)->Add<OstrelShaderColorizer>();
    colorizer->colorList.assign(areas.legacyParamNames.size(), engine::kWhite);
    colorizer->colorGradientTexture->SetOptions({.filter = engine::Filter::Nearest});
    gradient->SetTexture(colorizer->colorGradientTexture);
    legacyName->SetOptions(areas.legacyParamNames);
    legacyName->SetIndexWithoutNotify(0);

    auto* switched = scene.Add<SetKeywordTest>();
    switched->mat = m_material;
    keyword->onChanged.Add(this, [switched](bool isOn) { switched->ON = isOn; });

    static constexpr engine::Colour kRed{0.78f, 0.06f, 0.18f, 1}, kBlue{0.12f, 0.31f, 0.64f, 1};
    const auto apply = [this, applicator] {
        applicator->templateName_sample = templates->ShownCaption();
        applicator->ApplyTemplateFromPocConfig();
    };
    ConnectButtons(*this, {{"applyTemplate", apply},
                           {"solid", [applicator] { applicator->SetSolid(); }},
                           {"slotRed", [this, applicator] { applicator->SetColor(slot->Index(), kRed); }},
                           {"slotBlue", [this, applicator] { applicator->SetColor(slot->Index(), kBlue); }},
                           {"areaRed", [this, colorizer] { colorizer->SetColor(legacyName->ShownCaption(), kRed); }},
                           {"areaBlue", [this, colorizer] { colorizer->SetColor(legacyName->ShownCaption(), kBlue); }},
                           {"generate", [colorizer] { colorizer->Generate(); }},
                           {"slowFrames", [this] { GetObject().Add<SetterTemp>(10); }},
                           {"usualFrames", [this] { GetObject().Add<SetterTemp>(30); }}});

    auto& look = *scene.Add<EditShaderParams>();
    AddSlider("Albedo levels", look.AlbedoLevels, 0, 1);
    AddSlider("Desaturation", look.Desaturation, 0, 1);
    AddSlider("Detail clamp", look.DetailClamp, 0, 1);
    AddSlider("Detail bias", look.DetailMipMapBias, -2, 2);
    AddSlider("Brightness", look.Brightness, 0, 2);
    AddSlider("Metallic", look.Metallic, 0, 1);
    AddSlider("Ambient light", look.AmbientValue, 0, 1);
    AddSlider("Smoothness", look.Smoothness, 0, 1);

    engine::Object& stage = *scene.AddChild("Stage");
    stage.Add<prototype::Shirt>();
    stage.Add<prototype::ShirtModel>();
    view->Show(stage);
    view->camera = StageCameraTable::Shipped().positions.front().ToCamera();
}

void ShaderToolsPanel::AddSlider(const char* name, float& value, float least, float most) {
    const engine::Object& row = *engine::Instantiate(*slider, *sliders);
    row.GetInChildren<engine::Label>()->SetText(name);
    auto& control = *row.GetInChildren<engine::Slider>();
    control.SetRangeWithoutNotify(least, most);
    control.SetValueWithoutNotify(value);
    control.onChanged.Add(this, [&value](float chosen) { value = chosen; });
}

void ShaderToolsPanel::OnFrame() {
    if (!m_material) return;
    constexpr std::array kSlots{"one", "two", "three", "four"};
    for (size_t i = 0; i < mask.size(); ++i) {
        const auto texture = m_material->GetTexture("_TemplateMask_" + std::to_string(i + 1));
        if (texture != mask[i]->GetTexture()) mask[i]->SetTexture(texture);
        mask[i]->SetColour(m_material->GetColour(std::string("_TemplateColor_") + kSlots.at(i)));
    }
    materialState->SetText(engine::Format("_UseTemplate {0}, {1} {2}", m_material->GetFloat("_UseTemplate"),
                                          SetKeywordTest::kKeyword, m_material->GetFloat(SetKeywordTest::kKeyword)));
}

}  // namespace ostrel
