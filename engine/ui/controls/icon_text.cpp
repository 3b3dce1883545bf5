#include "engine/ui/controls/icon_text.h"

namespace engine {

float IconText::IconRoom() const {
    const float one = iconSize + (text.empty() ? 0 : gap);
    return (icon.empty() ? 0 : one) + (iconAfter.empty() ? 0 : one);
}

const IconText::LayoutPointer& IconText::Layout(float width) const {
    if (!m_layout || m_layoutWidth != width) {
        TextStyle style = textStyle;
        style.colour = kWhite;  // the state colours it
        style.maximumLines = 1;
        style.hasTags = false;
        m_layout = LayOutText(text, style, width);
        m_layoutWidth = width;
    }
    return m_layout;
}

float IconText::Width() const {
    const float textWidth = text.empty() ? 0 : std::ceil(Layout(kUnlimited)->TextWidth());
    return LeftPadding() + IconRoom() + textWidth + RightPadding();
}

void IconText::Draw(DrawList& list, const Box& box, const Colour& colour) const {
    const float room = box.width - LeftPadding() - RightPadding() - IconRoom();
    const LayoutPointer* layout = nullptr;
    if (!text.empty()) {
        layout = &Layout(kUnlimited);
        if ((*layout)->TextWidth() > room + 0.5f) layout = &Layout(std::max(room, 1.0f));
    }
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
