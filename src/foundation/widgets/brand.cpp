#include "foundation/widgets/brand.h"

namespace ostrel {

void BrandMark::Draw(engine::DrawList& list, const engine::Box& box) {
    // Of a mark of size 1, clockwise from the top.
    constexpr float kRadius = 0.372f, kWidth = 0.256f, kSlant = 0.2126f;
    constexpr float kFirst = 151, kSecond = 331, kSweep = 144.3f;
    const float size = std::min(box.width, box.height);
    list.Save();
    list.Move(box.Centre());
    list.Transform({1, 0, kSlant, 1, 0, 0});
    for (const float start : {kFirst, kSecond})
        list.Arc({0, 0}, size * kRadius, size * kWidth, start + m_angle, kSweep, m_colour);
    list.Restore();
}

void BrandMark::OnEnable() {
    if (!turns) return;
    const auto turn = [this](float amount) {
        m_angle = 360 * amount;
        MarkDrawing();
    };
    GetWorld().GetTweens().Play(engine::Tween(2.4f, turn)
                                    .SetEase(engine::Ease::Linear)
                                    .SetLoops(engine::Tween::kEndless)
                                    .SetRealTime()
                                    .Of(this));
}

void BrandMark::OnDisable() {
    GetWorld().GetTweens().StopOf(this);
}

void StageGround::Draw(engine::DrawList& list, const engine::Box& box) {
    const engine::Theme& theme = engine::Theme::Self();
    const engine::Colour ink = theme.GetColour("ink");
    engine::BoxLook look;
    look.fill = isDark ? engine::Fill::Radial(Mix(ink, theme.GetColour("slate"), 0.4f), ink, light)
                       : engine::Fill::Radial(theme.GetColour("stageTop"), theme.GetColour("stageBottom"), light);
    list.FillBox(GroundBox(box), look);
}

}  // namespace ostrel
