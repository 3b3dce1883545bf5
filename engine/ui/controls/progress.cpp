#include "engine/ui/controls/progress.h"

#include "engine/ui/theme.h"

namespace engine {

void ProgressBar::SetProgress(float progress) {
    progress = std::clamp(progress, 0.0f, 1.0f);
    if (m_progress == progress) return;
    m_progress = progress;
    MarkDrawing();
}

void ProgressBar::Draw(DrawList& list, const Box& box) {
    const Theme& theme = Theme::Self();
    const float corner = box.height / 2;
    list.FillBox(box, theme.GetColour("fog"), corner);
    if (m_progress <= 0) return;
    const float width = std::max(box.height, box.width * m_progress);
    list.FillBox({box.x, box.y, width, box.height}, theme.GetColour("accent"), corner);
}

void ProgressRing::SetProgress(float progress) {
    progress = std::min(progress, 1.0f);
    if (m_progress == progress) return;
    const bool turned = std::exchange(m_progress, progress) < 0;
    if (turned != (m_progress < 0) && IsActive()) Turn();
    MarkDrawing();
}

void ProgressRing::SetTrack(bool shown) {
    m_hasTrack = shown;
    MarkDrawing();
}

void ProgressRing::SetSize(float size) {
    if (m_size == size) return;
    m_size = size;
    MarkLayout();
}

void ProgressRing::OnEnable() {
    Turn();
}

void ProgressRing::OnDisable() {
    GetWorld().GetTweens().StopOf(this);
}

// Only an unknown progress moves by itself.
void ProgressRing::Turn() {
    GetWorld().GetTweens().StopOf(this);
    m_angle = 0;
    if (m_progress >= 0) return;
    const auto turn = [this](float amount) {
        m_angle = 360 * amount;
        MarkDrawing();
    };
    GetWorld().GetTweens().Play(
        Tween(3.6f, turn).SetEase(Ease::Linear).SetLoops(Tween::kEndless).SetRealTime().Of(this));
}

void ProgressRing::Draw(DrawList& list, const Box& box) {
    const Theme& theme = Theme::Self();
    const float size = std::min(box.width, box.height);
    const float width = size >= 56 ? size / 11 : size / 10;
    const float radius = (size - width) / 2;
    if (m_hasTrack) list.Arc(box.Centre(), radius, width, 0, 360, theme.GetColour("fog"));
    const float sweep = m_progress < 0 ? 100 : 360 * m_progress;
    if (sweep > 0) list.Arc(box.Centre(), radius, width, m_angle, sweep, theme.GetColour("accent"), true);
}

}  // namespace engine
