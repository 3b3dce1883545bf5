#include "refdata/colors/color_button_behaviour.h"

#include <cmath>

#include "engine/core/guard.h"
#include "engine/core/text/text.h"
#include "foundation/do_on_main_thread.h"
#include "foundation/widgets/tooltip_manager.h"
#include "refdata/colors/color_manager.h"
#include "refdata/lookups.h"

namespace ostrel {

using engine::BoxStyle;
using engine::Colour;
using engine::ControlState;

namespace {

constexpr float kGap = 3, kRing = 3;  // around a chosen one

// Only the brand's own colours have names.
std::string NumberAndName(const ColorData& color) {
    const bool isOwn = color.colorPalette == Enums::PatchColorPalette::OstrelColor;
    const std::string name =
        isOwn ? ColorManager::Self()->GetOstrelCFColorAndNameByColorID(color.pantoneId).second : std::string();
    return name.empty() ? color.pantoneId : color.pantoneId + " · " + name;
}

}  // namespace

ColorButtonBehaviour::ColorButtonBehaviour()
    : UI_ButtonBase("swatch"),
      outlineSelectionColor(engine::Theme::Self().GetColour("accent")),
      m_size(engine::Theme::Self().GetNumber("size.swatch")) {}

void ColorButtonBehaviour::OnWake() {
    UI_ButtonBase::OnWake();
    if (m_text) return;
    engine::Object& text = *GetObject().AddChild("ColorText");
    engine::Rect& place = text.AddRect();
    m_text = text.Add<UI_Text>("captionStrong");
    m_text->takesHits = false;
    constexpr float kSide = 8, kBottom = 4;
    place.SetAnchors({0, 0}, {1, 1});
    place.SetMargins(kSide, 0, 0, kBottom);
    m_text->SetVerticalAlign(engine::VerticalAlign::Bottom);
    onClick.Add(this, [this] { OnTapButton(); });
    Show(m_color, {});
}

void ColorButtonBehaviour::SetSmall() {
    m_size = engine::Theme::Self().GetNumber("size.swatchSmall");
    MarkLayout();
}

// --- filling

void ColorButtonBehaviour::Show(const Colour& color, const std::string& text) {
    m_color = color;
    m_text->SetText(text);
    m_text->SetColour(ColorManager::GetTextColor(color));
    UpdateOutline();
}

void ColorButtonBehaviour::SetUIColor(const ColorData& color) {
    Show(color.color, color.pantoneId);
    colorPalette = color.colorPalette;
    UpdateAsterisk();
}

void ColorButtonBehaviour::UpdateColor(const OstrelColorDescriptor& color) {
    m_descriptor = color;
    m_colorData.reset();
    Show(color.ToColour(), engine::Trim(color.ColorNumber, "*"));
    colorPalette = Palette::OstrelColor;
    UpdateAsterisk();
}

void ColorButtonBehaviour::UpdateColor(const ColorData& color) {
    m_colorData = color;
    Show(color.color, color.pantoneId);
    colorPalette = Palette::PantoneC;
    UpdateAsterisk();
}

void ColorButtonBehaviour::UpdateColor(const ColorButtonBehaviour& other) {
    if (other.colorPalette != Palette::OstrelColor) {
        if (other.m_colorData) UpdateColor(ColorData(*other.m_colorData));
    } else if (other.m_descriptor) {
        UpdateColor(OstrelColorDescriptor(*other.m_descriptor));
    }
}

void ColorButtonBehaviour::Compile(const OstrelColorDescriptor& color, int, ClickAction onTap, Area area, Hero hero) {
    UpdateColor(color);
    m_areaColore = std::move(area);
    m_heroData = std::move(hero);
    m_onClick = std::move(onTap);
}

void ColorButtonBehaviour::Compile(const ColorData& color, int id, ClickAction onTap, Area area, Hero hero) {
    m_colorData = color;
    if (id != kSameID) MyID = id;
    SetUIColor(color);
    m_areaColore = std::move(area);
    m_heroData = std::move(hero);
    m_onClick = std::move(onTap);
}

void ColorButtonBehaviour::Compile(const ColorButtonBehaviour& other, int id, ClickAction onTap) {
    if (other.colorPalette == Palette::OstrelColor && other.m_descriptor) {
        Compile(OstrelColorDescriptor(*other.m_descriptor), id, std::move(onTap));
    } else if (other.m_colorData) {
        Compile(ColorData(*other.m_colorData), id, std::move(onTap));
    }
}

void ColorButtonBehaviour::CompileAreaColoreButtonColor(const ColorData& color, const std::string& area, Camera camera,
                                                        Palette, ClickAction onTap) {
    m_colorData = color;
    m_associatedCamera = camera;
    m_areaName = area;
    SetUIColor(color);
    m_onClick = std::move(onTap);
}

void ColorButtonBehaviour::CompileTemplateButtonColor(const ColorData& color, int id, Palette, ClickAction onTap) {
    m_colorData = color;
    MyID = id;
    SetUIColor(color);
    m_onClick = std::move(onTap);
}

void ColorButtonBehaviour::CompileFontButtonColor(const ColorData& color, bool isMainColor, ClickAction onTap) {
    m_colorData = color;
    isFontMainColor = isMainColor;
    SetUIColor(color);
    m_onClick = std::move(onTap);
}

// --- reading

std::string ColorButtonBehaviour::GetColorID() const {
    switch (colorPalette) {
        case Palette::OstrelColor:
            return m_descriptor ? m_descriptor->ColorNumber : std::string();
        case Palette::PantoneC:
        case Palette::Madeira:
            return m_colorData ? m_colorData->pantoneId : std::string();
        default:
            return {};
    }
}

bool ColorButtonBehaviour::IsCompiled() const {
    if (colorPalette == Palette::OstrelColor) return m_descriptor.has_value();
    return (colorPalette == Palette::PantoneC || colorPalette == Palette::Madeira) && m_colorData;
}

// --- look

Colour ColorButtonBehaviour::OutlineColor() const {
    if (m_state == ButtonState::SELECTED) return outlineSelectionColor;
    return m_text->GetColour() == engine::kBlack ? engine::kBlack : m_color;
}

void ColorButtonBehaviour::UpdateOutline() {
    engine::ControlStyle look = engine::Theme::Self().GetBox("swatch");
    for (BoxStyle& state : look) {
        state.ground = m_color;
        state.text = m_text->GetColour();
        if (m_state == ButtonState::UNSELECTED) state.outline = OutlineColor().WithAlpha(state.outline.a);
    }
    SetLook(look);
}

// Around the ring of a chosen one.
engine::Box ColorButtonBehaviour::FocusBox(const engine::Box& box) const {
    return m_state == ButtonState::SELECTED ? box.Grown(kRing) : box;
}

// The ring around a chosen one leaves a gap, so that it can be told from the colour.
void ColorButtonBehaviour::DrawControl(engine::DrawList& list, const engine::Box& box, const BoxStyle& style) {
    if (m_state == ButtonState::SELECTED) {
        BoxStyle ring;
        ring.ground = engine::Theme::Self().GetColour("paper");
        ring.outline = outlineSelectionColor;
        ring.outlineWidth = kRing;
        ring.corner = style.corner + kGap + kRing;
        ring.opacity = style.opacity;
        engine::DrawBox(list, box.Grown(kGap + kRing), ring);
    }
    UI_ButtonBase::DrawControl(list, box, style);
}

void ColorButtonBehaviour::UpdateAsterisk() {
    auto* application = IAppMode::Find();
    if ((application && application->GetAppMode() == Enums::AppMode::UNIFORMS) || colorPalette == Palette::PantoneC)
        return;
    const bool isSpecial =
        m_descriptor ? !engine::Contains(m_descriptor->ColorNumber, "*") : m_colorData && m_colorData->isBrillant;
    if (isSpecial) ColorManager::TryAddAsterisk(*m_text);
}

void ColorButtonBehaviour::OnSizeChanged() {
    DoOnMainThread::AddAction(engine::Guard(this, [this] { UpdateAsterisk(); }));
}

// --- use

void ColorButtonBehaviour::OnTapButton() {
    const ClickAction action = m_onClick;  // it may fill the swatch anew
    if (action) action(*this);
}

void ColorButtonBehaviour::ChangeButtonState(ButtonState state) {
    if (state == m_state) return;
    m_state = state;
    UpdateOutline();
    m_animation.Stop();
    const auto setScale = [this](float scale) { GetRect().SetScale(glm::vec2(scale)); };
    if (state == ButtonState::SELECTED) {
        constexpr float kPunch = 0.3f, kSeconds = 0.2f;
        setScale(1);
        m_animation = GetWorld().GetTweens().Play(
            engine::Tween(kSeconds, [=](float amount) { setScale(1 + kPunch * std::sin(amount * float(M_PI))); })
                .SetEase(engine::Ease::Linear)
                .Of(this));
    } else {
        constexpr float kSeconds = 0.1f;
        const float from = GetRect().Scale().x;
        m_animation = GetWorld().GetTweens().Play(
            engine::Tween(kSeconds, [=](float amount) { setScale(from + (1 - from) * amount); }).Of(this));
    }
}

void ColorButtonBehaviour::OnPointerEnter(engine::PointerEvent& event) {
    UI_ButtonBase::OnPointerEnter(event);
    auto* tooltip = TooltipManager::Instance();
    if (!tooltip || (!m_descriptor && !m_colorData)) return;
    tooltip->ShowTooltip(m_descriptor ? m_descriptor->ColorName() : NumberAndName(*m_colorData));
    m_showsTooltip = true;
}

void ColorButtonBehaviour::OnPointerExit(engine::PointerEvent& event) {
    UI_ButtonBase::OnPointerExit(event);
    HideTooltip();
}

void ColorButtonBehaviour::OnDisable() {
    UI_ButtonBase::OnDisable();
    HideTooltip();
}

void ColorButtonBehaviour::HideTooltip() {
    if (!std::exchange(m_showsTooltip, false)) return;
    if (auto* tooltip = TooltipManager::Instance()) tooltip->HideTooltip();
}

}  // namespace ostrel
