#include "foundation/widgets/tooltip_manager.h"

#include "engine/ui/interface.h"
#include "engine/ui/layout.h"
#include "engine/ui/panels/panels.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

namespace {
constexpr int kCanvasOrder = 2000;
constexpr float kCursor = 32;         // pixels
constexpr float kRestSeconds = 0.5f;  // before a control says what it does
}  // namespace

TooltipManager* TooltipManager::Create(engine::Object& scene) {
    engine::Object& canvas = engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, "Tooltips", kCanvasOrder);
    return engine::Panels::Self().Load<TooltipManager>("Tooltip", canvas);
}

void TooltipManager::OnStart() {
    if (!m_isShown) tooltip->SetActive(false);
}

void TooltipManager::ShowTooltip(const std::string& text) {
    if (!showInEditor) return;
    SetTooltipText(text);
    tooltip->SetActive(true);
    engine::RebuildLayoutNow(*tooltip);
    m_isShown = true;
    m_timeLeft = timer;
    Place();
}

void TooltipManager::HideTooltip() {
    if (!showInEditor) return;
    tooltip->SetActive(false);
    m_isShown = false;
}

void TooltipManager::SetTooltipText(const std::string& text) {
    tooltipText->SetText(text);
}

void TooltipManager::OnLateFrame() {
    if (!m_isShown) return;
    Place();
    m_timeLeft -= GetWorld().GetClock().Delta();
    if (m_timeLeft <= 0) HideTooltip();
}

glm::vec2 TooltipManager::OffsetOf(TooltipPosition side) const {
    const bool isRight = side == TooltipPosition::BottomRight || side == TooltipPosition::TopRight;
    const bool isBottom = side == TooltipPosition::BottomRight || side == TooltipPosition::BottomLeft;
    const float cursor = kCursor / engine::Interface::Of(GetWorld()).Scale();
    glm::vec2 offset{isRight ? tooltipDefaultOffset : -tooltipDefaultOffset,
                     isBottom ? -tooltipDefaultOffset - cursor * offsetRelativeCursorHeight : tooltipDefaultOffset};
    if (side == TooltipPosition::BottomRight) offset.x += cursor * offsetRelativeCursorWidth;
    return offset;
}

TooltipManager::TooltipPosition TooltipManager::SideFor(glm::vec2 pointer, glm::vec2 size, glm::vec2 canvas) const {
    const glm::vec2 corner = pointer + OffsetOf(TooltipPosition::BottomRight) + glm::vec2(size.x, -size.y);
    const bool fitsRight = corner.x <= canvas.x, fitsBelow = corner.y >= 0;
    if (fitsRight) return fitsBelow ? TooltipPosition::BottomRight : TooltipPosition::TopRight;
    return fitsBelow ? TooltipPosition::BottomLeft : TooltipPosition::TopLeft;
}

void TooltipManager::Place() {
    const engine::Interface& interface = engine::Interface::Of(GetWorld());
    const glm::vec2 pointer = interface.ToCanvas(engine::Interface::Of(GetWorld()).GetInput().PointerPosition());
    engine::Rect& rect = tooltip->GetRect();
    const TooltipPosition side = SideFor(pointer, rect.Size(), interface.CanvasSize());
    const bool isRight = side == TooltipPosition::BottomRight || side == TooltipPosition::TopRight;
    const bool isBottom = side == TooltipPosition::BottomRight || side == TooltipPosition::BottomLeft;
    rect.SetPivot({isRight ? 0 : 1, isBottom ? 1 : 0});
    rect.SetPosition(pointer + OffsetOf(side));
}

void TooltipText::OnPointerEnter(engine::PointerEvent& event) {
    if (event.isTouch) return;  // a finger covers what it points at
    const auto show = [this] {
        if (auto* manager = TooltipManager::Instance()) manager->ShowTooltip(text);
        m_isShown = true;
    };
    m_wait = GetWorld().GetTweens().Play(engine::Tween::Delay(kRestSeconds, show).Of(this).SetRealTime());
}

void TooltipText::OnPointerExit(engine::PointerEvent&) {
    OnDisable();
}

void TooltipText::OnPointerDown(engine::PointerEvent&) {
    OnDisable();
}

void TooltipText::OnDisable() {
    m_wait.Stop();
    if (auto* manager = TooltipManager::Instance(); manager && std::exchange(m_isShown, false)) manager->HideTooltip();
}

}  // namespace ostrel
