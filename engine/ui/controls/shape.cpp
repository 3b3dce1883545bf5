#include "engine/ui/controls/shape.h"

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

void Shape::SetOutline(const Colour& colour, float width) {
    BoxStyle style = m_style;
    style.outline = colour;
    style.outlineWidth = width;
    SetStyle(style);
}

void Shape::SetCorner(float radius) {
    BoxStyle style = m_style;
    style.corner = radius;
    SetStyle(style);
}

void Shape::Draw(DrawList& list, const Box& box) {
    BoxStyle style = m_style;
    style.ground = style.ground * m_colour;
    DrawBox(list, box, style);
}

}  // namespace engine
