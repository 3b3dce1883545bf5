#include "engine/ui/controls/icon_text.h"

namespace engine {

float IconText::IconRoom() const {
    const float one = iconSize + (text.empty() ? 0 : gap);
    return (icon.empty() ? 0 : one) + (iconAfter.empty() ? 0 : one);
}

IconText::LayoutPointer IconText::LayOut(float width) const {
    TextStyle style = textStyle;
    style.colour = kWhite;  // the state colours it
    style.maximumLines = 1;
    return LayOutText(text, style, width);
}

const IconText::LayoutPointer& IconText::Whole() const {
    if (!m_whole) m_whole = LayOut(kUnlimited);
    return m_whole;
}

const IconText::LayoutPointer& IconText::Fitting(float width) const {
    if (Whole()->TextWidth() <= width + 0.5f) return m_whole;
    if (!m_cut || m_cutWidth != width) {
        m_cut = LayOut(std::max(width, 1.0f));
        m_cutWidth = width;
    }
    return m_cut;
}

float IconText::Width() const {
    const float textWidth = text.empty() ? 0 : std::ceil(Whole()->TextWidth());
    return LeftPadding() + IconRoom() + textWidth + RightPadding();
}

void IconText::Draw(DrawList& list, const Box& box, const Colour& colour) const {
    const float room = box.width - LeftPadding() - RightPadding() - IconRoom();
    const LayoutPointer* layout = text.empty() ? nullptr : &Fitting(room);
    const float textWidth = layout ? (*layout)->TextWidth() : 0;
    const float free = room - textWidth;
    float x = box.x + LeftPadding();
    if (align != TextAlign::Left) x += align == TextAlign::Centre ? free / 2 : free;
    const float middle = box.y + box.height / 2;
    const auto drawIcon = [&](std::string_view name) {
        list.DrawIcon(Theme::Self().GetIcon(name), {x + iconSize / 2, middle}, iconSize, colour);
    };
    if (!icon.empty()) {
        drawIcon(icon);
        x += iconSize + (layout ? gap : 0);
    }
    if (layout) list.DrawText(*layout, {x, middle - (*layout)->Size().y / 2}, colour);
    if (iconAfter.empty()) return;
    x = align == TextAlign::Left ? box.Right() - RightPadding() - iconSize : x + textWidth + (layout ? gap : 0);
    drawIcon(iconAfter);
}

}  // namespace engine
