#include "engine/ui/controls/shape.h"

#include "engine/ui/interface.h"

namespace engine {

Shape::Shape(std::string_view style) : m_style(Theme::Self().GetBox(style)[0]) {}

void Shape::SetStyle(std::string_view name) {
    SetStyle(Theme::Self().GetBox(name)[0]);
}

void Shape::SetStyle(const BoxStyle& style) {
    if (m_style == style) return;
    m_style = style;
    MarkDrawing();
}

void Shape::SetCorner(float radius) {
    BoxStyle style = m_style;
    style.corner = radius;
    SetStyle(style);
}

void Shape::Draw(DrawList& list, const Box& box) {
    BoxStyle style = m_style;
    style.ground = style.ground * m_colour;
    DrawBox(list, GroundBox(box), style);
}

bool Shape::IsHitAt(glm::vec2 point) const {
    return GroundBox(GetRect().Local()).Contains(point);
}

Box Shape::GroundBox(const Box& box) const {
    if (!isGround) return box;
    const Interface& interface = Interface::Of(GetWorld());
    const glm::vec2 bleed = interface.Bleed(), canvas = interface.CanvasSize();
    const Box place = GetRect().ToCanvas().Around(box);
    const float left = place.x <= 0 ? bleed.x : 0, right = place.Right() >= canvas.x ? bleed.x : 0;
    const float below = place.y <= 0 ? bleed.y : 0, above = place.Top() >= canvas.y ? bleed.y : 0;
    return {box.x - left, box.y - below, box.width + left + right, box.height + below + above};
}

}  // namespace engine
