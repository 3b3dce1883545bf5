#pragma once
#include "devtools/parts/tool_parts.h"
#include "devtools/prototype/shirt.h"
#include "engine/core/findable.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/toggle.h"

namespace ostrel::prototype {

// Template buttons, rows of colour slots and the palette. The children of each root are named "0", "1", …
class Configurator : public engine::Component, public engine::Findable<Configurator> {
public:
    enum class ColorSelectionMode { None = 0, Body = 1, Neck = 2, Logo = 3, Template = 4 };

    engine::Ref<Shirt> shirt;
    std::vector<engine::Colour> palette;
    std::vector<unsigned> paletteNumbers;
    engine::Colour templateSelectedColor;

    void SetTemplate(const std::string& name);
    void OnSelectBodyColor(int i) { Select(ColorSelectionMode::Body, i); }
    void OnSelectNeckColor(int i) { Select(ColorSelectionMode::Neck, i); }
    void OnSelectLogoColor(int i) { Select(ColorSelectionMode::Logo, i); }
    void OnSelectTemplateColor(int i) { Select(ColorSelectionMode::Template, i); }
    void OnPaletteSelection(int i);
    void CloseColorsPanel();

    void OnStart() override;
    void OnFrame() override;

private:
    void AddSwatches(engine::Object& root, size_t count, void (Configurator::*onClick)(int));
    void SetupShirt();
    void SetupColorButtons();
    void SetupRow(engine::Object& root, ColorSelectionMode mode, size_t count) const;
    void Select(ColorSelectionMode mode, int i);
    engine::Colour GetColor(ColorSelectionMode mode, int i) const;
    bool IsMouseOverShirt() const;
    glm::vec2 NormalizeMousePos() const;

    UI_PARTS(engine::Object, templateButtonsRoot, bodyColorsRoot, neckColorsRoot, logoColorsRoot, templateColorsRoot,
             colorPaletteRoot);
    UI_PARTS(ModelView, SHIRT);
    UI_PARTS(engine::Toggle, darkSet);
    UI_PARTS(engine::Template, swatch, templateButton);
    UI_FIELDS(templateSelectedColor)

    ColorSelectionMode colorSelectionMode = ColorSelectionMode::None;
    int colorSelectionI = 0;
    bool rotating = false;
    glm::vec2 rotateStart{0};
    float startAngle = 0;
};

// Whether the pointer is over something of that name.
bool IsPointerOver(engine::World& world, std::string_view name);

}  // namespace ostrel::prototype
