#include "devtools/prototype/prototype_controls.h"

#include "devtools/prototype/camera_controller.h"
#include "devtools/prototype/configurator.h"
#include "engine/gfx/draw_list.h"
#include "engine/ui/interface.h"

namespace ostrel::prototype {
namespace {

// A critically damped spring, solved exactly.
float SmoothDamp(float value, float target, float& velocity, float smoothTime, float seconds) {
    const float rate = 2 / smoothTime, away = value - target;
    const float drift = (velocity + rate * away) * seconds, decay = std::exp(-rate * seconds);
    velocity = (velocity - rate * drift) * decay;
    const float left = (away + drift) * decay;
    return std::abs(left) < 1e-4f ? target : target + left;
}

}  // namespace

void ColorBox::Draw(engine::DrawList& list, const engine::Box& box) {
    list.FillBox(box, m_colour, 8);
}

void ColorsPanel::OnZoomButton() {
    zoomLevel = 1 - zoomLevel;
    zoomButton->SetIcon(zoomLevel == 0 ? "plus" : "minus");
}

bool ColorsPanel::IsMouseOverColorBox() const {
    return IsPointerOver(GetWorld(), ColorBoxPanel->Name()) || IsPointerOver(GetWorld(), "SIDE");
}

void ColorsPanel::OnFrame() {
    auto* rig = CameraController::Self();
    if (!rig) return;
    const float seconds = GetWorld().GetClock().Delta();
    positionI = glm::mix(positionI, isOpen ? 1.0f : 0.0f, std::min(seconds / lerpTime, 1.0f));
    ColorBoxPanel->GetRect().SetPosition({0, std::round(positionI * lerpHeight)});
    colorsHeader->SetColour(colorsHeader->GetColour().WithAlpha(std::round(positionI * 255) / 255));
    if (engine::Interface::Of(GetWorld()).GetInput().WasPressed(engine::PointerButton::Left) && !IsMouseOverColorBox())
        Configurator::Self()->CloseColorsPanel();
    rig->zoomI = SmoothDamp(rig->zoomI, float(zoomLevel), zoomVel, 0.2f, seconds);
    softMask->SetOpacity(std::pow(std::clamp(2 * rig->zoomI, 0.0f, 1.0f), 5.0f));
}

void TemplateButton::Setup(const ShirtTemplate& design) {
    m_design = &design;
    Name->SetText(design.name);
}

void TemplateButton::OnClick() const {
    Configurator::Self()->SetTemplate(m_design->name);
}

void TemplateButton::OnFrame() {
    if (!m_design) return;
    if (image->GetTexture() != m_design->icon) image->SetTexture(m_design->icon);
    const Configurator& configurator = *Configurator::Self();
    const bool isCurrent = &configurator.shirt->currentTemplate() == m_design;
    border->SetColour(engine::Mix(border->GetColour(),
                                  isCurrent ? configurator.templateSelectedColor : engine::kWhite.WithAlpha(0),
                                  std::min(GetWorld().GetClock().Delta() / 0.1f, 1.0f)));
    image->SetColour(border->GetColour().WithAlpha(1));
}

void ToggleBehaviour::OnFrame() {
    if (text) text->SetColour(toggle->IsOn() ? textSelectedColor : textNotSelectedColor);
}

}  // namespace ostrel::prototype
