#pragma once
#include "engine/core/component.h"
#include "engine/core/records/record.h"
#include "engine/gfx/stage/material.h"

// The configurator of the prototype stage: one shirt, whose colours all live in one material.
namespace ostrel::prototype {

struct ColorParameter {
    std::string name;                // a property of the material
    std::vector<std::string> areas;  // the parts of today's model that show it
    JSON_FIELDS(name, areas)
};

struct ShirtTemplate {
    std::string name;
    std::vector<ColorParameter> colors;
    glm::vec2 ostrelLogoOffset{0};  // on the pattern
    engine::Shared<engine::Texture> icon, templateMask;
    JSON_FIELDS(name, colors, ostrelLogoOffset)
};

// data/tools/PrototypeShirt.json
struct ShirtData {
    std::string productID;
    std::vector<ColorParameter> bodyColors, neckColors;
    std::vector<ShirtTemplate> templates;
    JSON_FIELDS(productID, bodyColors, neckColors, templates)
};

class Shirt : public engine::Component, public ShirtData {
public:
    Shirt();
    const engine::Shared<engine::Material> material = engine::MakeShared<engine::Material>(engine::Shader::Cloth);

    const ShirtTemplate& currentTemplate() const { return templates.at(m_template); }
    void SetTemplate(const std::string& name);  // an unknown one changes nothing
    void SetupTemplate();

    engine::Colour GetBodyColor(int i) const { return material->GetColour(bodyColors.at(i).name); }
    engine::Colour GetNeckColor(int i) const { return material->GetColour(neckColors.at(i).name); }
    engine::Colour GetLogoColor() const { return material->GetColour(kLogoColor, engine::kBlack); }
    engine::Colour GetTemplateColor(int i) const;
    void SetBodyColor(int i, const engine::Colour& color) { material->SetColour(bodyColors.at(i).name, color); }
    void SetNeckColor(int i, const engine::Colour& color) { material->SetColour(neckColors.at(i).name, color); }
    void SetLogoColor(int, const engine::Colour& color) { material->SetColour(kLogoColor, color); }
    void SetTemplateColor(int i, const engine::Colour& color);

    void OnStart() override { SetTemplate("BASE"); }

private:
    static constexpr const char* kLogoColor = "_OstrelColor";
    size_t m_template = 0;
};

}  // namespace ostrel::prototype
