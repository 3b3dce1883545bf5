#include "devtools/prototype/shirt.h"

#include "devtools/parts/tool_data.h"

namespace ostrel::prototype {

Shirt::Shirt() {
    ReadToolData<ShirtData>("PrototypeShirt", *this);
}

void Shirt::SetTemplate(const std::string& name) {
    const auto found = std::ranges::find(templates, name, &ShirtTemplate::name);
    if (found == templates.end()) return;
    m_template = found - templates.begin();
    SetupTemplate();
}

void Shirt::SetupTemplate() {
    material->SetTexture("_TemplateMask", currentTemplate().templateMask);
    material->SetFloat("_OstrelOffsetX", currentTemplate().ostrelLogoOffset.x);
    material->SetFloat("_OstrelOffsetY", currentTemplate().ostrelLogoOffset.y);
}

// A slot may stay chosen while the template changes to one with fewer.
engine::Colour Shirt::GetTemplateColor(int i) const {
    constexpr engine::Colour kGrey{0.4f, 0.4f, 0.4f, 1};
    const auto& slots = currentTemplate().colors;
    return i < std::ssize(slots) ? material->GetColour(slots[i].name, kGrey) : engine::kTransparent;
}

void Shirt::SetTemplateColor(int i, const engine::Colour& color) {
    if (const auto& slots = currentTemplate().colors; i < std::ssize(slots)) material->SetColour(slots[i].name, color);
}

}  // namespace ostrel::prototype
