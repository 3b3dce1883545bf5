#include "devtools/authoring/default_product_values_display.h"

#include "engine/core/text/text.h"

namespace ostrel {

void DefaultProductValuesDisplay::OnWake() {
    SetColorAreaInfo(nullptr);
    SetHeroInfo(nullptr);
    SetTemplateInfo(nullptr);
}

std::string DefaultProductValuesDisplay::Cut(const std::string& text) const {
    const auto most = size_t(maxStringLenght);
    return engine::TextLength(text) < most ? text : engine::TextHead(text, most) + "..";
}

void DefaultProductValuesDisplay::SetColorAreaInfo(const CustomMetadata_AreaColore* area) {
    colorArea_container->SetActive(area && !area->Name.empty());
    if (!area) return;
    colorArea_name->SetText(Cut(area->Name));
    colorArea_textileType->SetText(engine::MemberName(area->TextileType));
    colorArea_colorID->SetText(Cut(area->DefaultColorID));
    colorArea_colorPalette->SetText(Cut(area->ColorPaletteID));
    colorArea_camera->SetText(Cut(engine::MemberName(area->Camera)));
}

void DefaultProductValuesDisplay::SetHeroInfo(const CustomMetadata_Hero* hero) {
    hero_container->SetActive(hero && !hero->Name.empty());
    if (!hero) return;
    hero_name->SetText(Cut(hero->Name));
    hero_colorID->SetText(Cut(hero->DefaultColorID));
    hero_colorPalette->SetText(Cut(hero->ColorPaletteID));
    hero_camera->SetText(Cut(engine::MemberName(hero->Camera)));
}

void DefaultProductValuesDisplay::SetTemplateInfo(const CustomMetadata_Template* design) {
    template_container->SetActive(design && !design->ID.empty());
    if (!design) return;
    template_name->SetText(Cut(design->ID));
    std::vector<std::string> lines;
    for (const std::string& color : design->DefaultColors)
        lines.push_back(engine::Format("color {0}: {1}", lines.size() + 1, color));
    template_defaultColors->SetText(engine::Join(lines, "\n"));
}

}  // namespace ostrel
