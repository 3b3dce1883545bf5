#include "engine/ui/controls/badge.h"

namespace engine {

Badge::Badge(std::string_view kind) {
    m_content.textStyle = Theme::Self().GetText("captionStrong");
    m_content.iconSize = 16;
    m_content.gap = 6;
    takesHits = false;
    ReadKind(kind);
}

void Badge::SetKind(std::string_view kind) {
    ReadKind(kind);
    MarkLayout();
}

void Badge::ReadKind(std::string_view kind) {
    const bool isCount = kind == "count";
    m_height = isCount ? 24 : 28;
    m_content.padding = isCount ? 7 : 10;
    m_style = Theme::Self().GetBox(std::string(kind) + " badge")[0];
}

void Badge::SetLook(const BoxStyle& style) {
    m_style = style;
    MarkDrawing();
}

void Badge::SetText(std::string text) {
    if (m_content.text == text) return;
    m_content.text = std::move(text);
    m_content.Forget();
    MarkLayout();
}

void Badge::SetIcon(std::string_view name) {
    m_content.icon = name;
    MarkLayout();
}

Wish Badge::WidthWish() const {
    const float width = std::max(m_height, m_content.Width());
    return {width, width};
}

Wish Badge::HeightWish(float) const {
    return {m_height, m_height};
}

void Badge::Draw(DrawList& list, const Box& box) {
    DrawBox(list, box, m_style);
    m_content.Draw(list, box, m_style.text);
}

}  // namespace engine
