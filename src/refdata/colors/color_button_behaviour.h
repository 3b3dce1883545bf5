#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/tween.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "refdata/colors/color_data.h"
#include "refdata/products3d/camera_positions.h"
#include "refdata/tables/catalogue_tables.h"

namespace ostrel {

class AreaColore;
class HeroData;

// A colour to tap, with its number: the <swatch> of panels. It carries what it stands for, and hands itself back when
// tapped.
//
//     swatch->Compile(colour, slot, [this](ColorButtonBehaviour& tapped) { Take(tapped.GetColorID()); });
class ColorButtonBehaviour : public UI_ButtonBase {
public:
    NAMED_MEMBER_ENUM(ButtonState, UNSELECTED = 0, SELECTED = 1)
    using ClickAction = std::function<void(ColorButtonBehaviour&)>;
    using Area = std::shared_ptr<AreaColore>;
    using Hero = std::shared_ptr<HeroData>;
    using Camera = CameraPositionEnum;
    using Palette = Enums::PatchColorPalette;
    static constexpr int kSameID = -1;  // keeps the identifier

    ColorButtonBehaviour();

    // --- filling
    void Compile(const OstrelColorDescriptor& color, int id, ClickAction onClick, Area area = {}, Hero hero = {});
    void Compile(const ColorData& color, int id, ClickAction onClick, Area area = {}, Hero hero = {});
    void Compile(const ColorButtonBehaviour& other, int id, ClickAction onClick);
    // The palette is that of the colour, whatever the argument says.
    void CompileAreaColoreButtonColor(const ColorData& color, const std::string& area, Camera camera, Palette palette,
                                      ClickAction onClick);
    void CompileTemplateButtonColor(const ColorData& color, int id, Palette palette, ClickAction onClick);
    void CompileFontButtonColor(const ColorData& color, bool isMainColor, ClickAction onClick);
    void SetUIColor(const ColorData& color);
    void UpdateColor(const OstrelColorDescriptor& color);
    void UpdateColor(const ColorData& color);  // counts as a Pantone colour from then on
    void UpdateColor(const ColorButtonBehaviour& other);

    // --- reading
    const std::optional<OstrelColorDescriptor>& MyColorDescriptor() const { return m_descriptor; }
    const std::optional<ColorData>& MyColorData() const { return m_colorData; }
    int MyID = 0;
    std::string GetColorID() const;
    bool IsCompiled() const;
    const std::string& GetAreaName() const { return m_areaName; }
    Camera GetCamera() const { return m_associatedCamera; }
    const Area& GetAreaColore() const { return m_areaColore; }
    const Hero& GetHeroData() const { return m_heroData; }
    void SetAreaColore(Area area) { m_areaColore = std::move(area); }
    Palette colorPalette = Palette::OstrelColor;
    bool isFontMainColor = false;  // else the outline's

    ButtonState CurrentButtonState() const { return m_state; }
    void SetCurrentButtonState(ButtonState state) { ChangeButtonState(state); }
    void ChangeButtonState(ButtonState state);
    void OnTapButton();

    UI_Text* ColorText() const { return m_text.Get(); }
    const engine::Colour& ColorImage() const { return m_color; }
    engine::Colour OutlineColor() const;
    engine::Colour outlineSelectionColor;  // the accent of the theme

    void SetSmall();  // for rows
    engine::Wish WidthWish() const override { return {m_size, m_size}; }
    engine::Wish HeightWish(float) const override { return {m_size, m_size}; }

    void OnWake() override;
    void OnPointerEnter(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;
    void OnDisable() override;
    void OnSizeChanged() override;

protected:
    void DrawControl(engine::DrawList& list, const engine::Box& box, const engine::BoxStyle& style) override;
    engine::Box FocusBox(const engine::Box& box) const override;

private:
    void Show(const engine::Colour& color, const std::string& text);
    void UpdateOutline();
    void UpdateAsterisk();
    void HideTooltip();

    std::optional<OstrelColorDescriptor> m_descriptor;
    std::optional<ColorData> m_colorData;
    ClickAction m_onClick;
    Area m_areaColore;
    Hero m_heroData;
    std::string m_areaName;
    Camera m_associatedCamera = Camera::SHIRT_DEFAULT;
    ButtonState m_state = ButtonState::UNSELECTED;
    engine::Ref<UI_Text> m_text;
    engine::Colour m_color = engine::kWhite;
    float m_size;
    engine::TweenHandle m_animation;
    bool m_showsTooltip = false;
};

}  // namespace ostrel
