#pragma once
#include "engine/ui/theme.h"
#include "engine/ui/visual.h"

namespace engine {

// A box of the theme: ground, outline, corner, shadow. The graphic's colour tints the ground.
class Shape : public Graphic {
public:
    explicit Shape(std::string_view style = "paper");
    void SetStyle(std::string_view name);
    void SetStyle(const BoxStyle& style);
    const BoxStyle& Style() const { return m_style; }
    void SetCorner(float radius);
    // The ground of a screen: where it touches the canvas's edge it runs on to that of the window.
    bool isGround = false;
    void Draw(DrawList& list, const Box& box) override;
    bool IsHitAt(glm::vec2 point) const override;

protected:
    Box GroundBox(const Box& box) const;  // with what reaches the window's edges

private:
    BoxStyle m_style;
};

// Takes hits over its whole rectangle and shows nothing.
class HitArea : public Graphic {
public:
    void Draw(DrawList&, const Box&) override {}
};

}  // namespace engine
