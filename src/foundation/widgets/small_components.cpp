#include "foundation/widgets/small_components.h"

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/ui/interface.h"
#include "engine/ui/theme.h"

namespace ostrel {

void Checkerboard::Draw(engine::DrawList& list, const engine::Box& box) {
    constexpr float kSquare = 15;
    const engine::Colour dark = engine::Theme::Self().GetColour("mute");
    list.Save();
    list.Clip(box);
    list.FillBox(box, engine::kWhite);
    for (int row = 0; static_cast<float>(row) * kSquare < box.height; ++row)
        for (int column = row % 2; static_cast<float>(column) * kSquare < box.width; column += 2)
            list.FillBox({box.x + static_cast<float>(column) * kSquare, box.y + static_cast<float>(row) * kSquare,
                          kSquare, kSquare},
                         dark);
    list.Restore();
}

void UIProgressBar::SetProgress(float progress) {
    m_progress = progress;
    const float width = containerRect->GetRect().Size().x;
    const float offset = width * progress - width;
    engine::Rect& filled = progressRect->GetRect();
    const glm::vec4 margins = filled.Margins();
    filled.SetMargins(margins.x, margins.y, -offset, margins.w);
    engine::LogError(engine::ToText(width) + " " + engine::ToText(offset));
}

void UI_Spinner::OnFrame() {
    if (m_isSpinning) GetRect().SetRotation(GetRect().Rotation() - RotationSpeed);
}

void UI_DisclaimerIconText::OnEnable() {
    icon->GetObject().SetActive(showIcon);
}

void EnablePopEffect::OnEnable() {
    GetRect().SetScale({0, 0});
    const auto grow = [this](float scale) { GetRect().SetScale({scale, scale}); };
    engine::Tween pop;
    pop.Interval(delayTime).Append(engine::Tween(popTime, grow)).SetEase(engine::Ease::BackOut);
    GetWorld().GetTweens().Play(std::move(pop.Of(this).On(this)));
}

void ButtonColorController::Show(const engine::Colour& colour) {
    if (icon) icon->SetColour(colour);
    if (label) label->SetColour(colour);
}
void ButtonColorController::Underline(bool isUnderlined) {
    if (label) label->ChangeStyle([&](engine::TextStyle& style) { style.underline = isUnderlined; });
}
void ButtonColorController::OnStart() {
    Show(normalColor);
    Underline(false);
}
void ButtonColorController::OnPointerEnter(engine::PointerEvent&) {
    Underline(true);
}
void ButtonColorController::OnPointerExit(engine::PointerEvent&) {
    OnStart();
}
void ButtonColorController::OnPointerDown(engine::PointerEvent&) {
    Show(pressedColor);
}
void ButtonColorController::OnPointerUp(engine::PointerEvent&) {
    Underline(true);  // the colour stays until the pointer leaves
}

void ResizeUIElement::OnSizeChanged() {
    childTransform->GetRect().SetSizeDelta(parentTransform->GetRect().Size() * percentage);
}

void OnEnableOverrideCanvasSortingOrder::OnEnable() {
    if (auto* canvas = Get<engine::Canvas>()) canvas->order = overrideSortingOrder;
}

void ScrollingImage::OnFrame() {
    if (!camera) return;
    const float height = camera->GetTransform().WorldPosition().y;
    engine::Transform& transform = GetObject().GetTransform();
    const glm::vec3 place = transform.WorldPosition();
    transform.SetWorldPosition({place.x, m_startPosition + height * parallaxEffect, place.z});
    const float passed = height * (1 - parallaxEffect);
    if (passed > m_startPosition + imageHeight) m_startPosition += imageHeight;
    if (passed < m_startPosition - imageHeight) m_startPosition -= imageHeight;
}

void ScrollViewAutoScrollArea::OnPointerEnter(engine::PointerEvent&) {
    const IDragState* drag = IDragState::Find();
    m_isOver = drag && drag->IsDragging();
}

void ScrollViewAutoScrollArea::OnFrame() {
    if (!m_isOver || !scrollRect) return;
    const float step = scrollVelocity * GetWorld().GetClock().Delta();
    scrollRect->SetVerticalPosition(std::clamp(scrollRect->VerticalPosition() + step, 0.0f, 1.0f));
}

}  // namespace ostrel
