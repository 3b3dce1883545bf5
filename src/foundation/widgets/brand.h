#pragma once
#include "engine/ui/controls/shape.h"

namespace ostrel {

// The brand's mark, a ring cut on the slant, in the graphic's colour: <mark>. Turning, it says that something is under
// way.
class BrandMark : public engine::Graphic {
public:
    bool turns = false;
    engine::Wish WidthWish() const override { return {kSize, kSize}; }
    engine::Wish HeightWish(float) const override { return {kSize, kSize}; }
    void Draw(engine::DrawList& list, const engine::Box& box) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    static constexpr float kSize = 48;
    float m_angle = 0;
};

// The ground on which products stand, lit from behind them: <stage>.
class StageGround : public engine::Shape {
public:
    StageGround() { isGround = true; }
    bool isDark = false;
    glm::vec2 light{0.5f, 0.62f};  // where it comes from, in parts of the ground
    void Draw(engine::DrawList& list, const engine::Box& box) override;
};

}  // namespace ostrel
