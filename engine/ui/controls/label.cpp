#include "engine/ui/controls/label.h"

#include "engine/core/text/text.h"
#include "engine/ui/theme.h"

namespace engine {

Label::Label(std::string_view style) : m_style(Theme::Self().GetText(style)) {
    m_colour = m_style.colour;
    takesHits = false;
}

void Label::Forget() {
    m_layout = m_unlimited = nullptr;
    MarkLayout();
}

void Label::SetText(std::string text) {
    if (text.find('\r') != text.npos) text = Replace(Replace(text, "\r\n", "\n"), "\r", "\n");
    if (m_text == text) return;
    m_text = std::move(text);
    Forget();
}

std::string Label::ShownText() const {
    return m_style.hasTags ? PlainText(m_text) : m_text;
}

void Label::SetStyle(std::string_view name) {
    const TextStyle& named = Theme::Self().GetText(name);
    TextStyle style = m_style;
    style.font = named.font;
    style.size = named.size;
    style.lineHeight = named.lineHeight;
    style.bold = named.bold;
    style.italic = named.italic;
    style.tabularFigures = named.tabularFigures;
    if (m_colour == m_style.colour) m_colour = named.colour;
    style.colour = named.colour;
    SetStyle(style);
}

void Label::SetStyle(const TextStyle& style) {
    if (m_style == style) return;
    m_style = style;
    Forget();
}

void Label::SetVerticalAlign(VerticalAlign align) {
    if (m_verticalAlign == align) return;
    m_verticalAlign = align;
    MarkDrawing();
}

// Opacity is left to drawing, so that a fade measures nothing.
TextStyle Label::StyleWithColour() const {
    TextStyle style = m_style;
    style.colour = m_colour.WithAlpha(1);
    return style;
}

const Label::LayoutPointer& Label::LayoutFor(glm::vec2 size) const {
    const bool isSizeFree = m_style.minimumSize <= 0;
    if (isSizeFree) size.y = kUnlimited;
    const Colour colour = m_colour.WithAlpha(1);
    if (!m_layout || m_layoutSize != size || m_layoutColour != colour) {
        m_layout = LayOutText(m_text, StyleWithColour(), size.x, size.y);
        m_layoutSize = size;
        m_layoutColour = colour;
    }
    return m_layout;
}

const Label::LayoutPointer& Label::Unlimited() const {
    if (!m_unlimited) {
        TextStyle style = StyleWithColour();
        style.align = TextAlign::Left;
        m_unlimited = LayOutText(m_text, style);
    }
    return m_unlimited;
}

glm::vec2 Label::PreferredSize() const {
    return {std::ceil(Unlimited()->TextWidth()), Unlimited()->Size().y};
}

float Label::HeightAt(float width) const {
    return LayoutFor({width, kUnlimited})->Size().y;
}

Wish Label::WidthWish() const {
    return {0, PreferredSize().x};
}

Wish Label::HeightWish(float width) const {
    const float height = HeightAt(width);
    return {height, height};
}

glm::vec2 Label::TextOrigin(const Box& box, const TextLayout& layout) const {
    const float free = box.height - layout.Size().y;
    const float below = m_verticalAlign == VerticalAlign::Top      ? free
                        : m_verticalAlign == VerticalAlign::Middle ? free / 2
                                                                   : 0;
    return {box.x, box.y + below};
}

void Label::Draw(DrawList& list, const Box& box) {
    if (m_text.empty() || m_colour.a <= 0) return;
    const LayoutPointer& layout = LayoutFor({box.width, box.height});
    list.DrawText(layout, TextOrigin(box, *layout), kWhite.WithAlpha(m_colour.a));
}

std::string Label::LinkAt(glm::vec2 canvasPoint) const {
    const Box box = GetRect().Local();
    const LayoutPointer& layout = LayoutFor({box.width, box.height});
    return std::string(layout->LinkAt(GetRect().FromCanvas(canvasPoint) - TextOrigin(box, *layout)));
}

void LabelLinks::OnWake() {
    if (auto* label = Get<Label>()) label->takesHits = true;
}

void LabelLinks::OnClick(PointerEvent& event) {
    const auto* label = Get<Label>();
    const std::string id = label ? label->LinkAt(event.position) : std::string();
    if (!id.empty()) onLink.Raise(id);
}

}  // namespace engine
