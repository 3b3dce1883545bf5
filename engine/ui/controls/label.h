#pragma once
#include <memory>

#include "engine/core/event.h"
#include "engine/gfx/text/text_layout.h"
#include "engine/ui/controls/shows_text.h"
#include "engine/ui/pointer.h"
#include "engine/ui/visual.h"

namespace engine {

enum class VerticalAlign : uint8_t { Top, Middle, Bottom };

// Text in a style of the theme. What was measured is kept until text, style or width change.
class Label : public Graphic, public ShowsText {
public:
    explicit Label(std::string_view style = "body");

    const std::string& Text() const { return m_text; }  // with its tags
    void SetText(std::string text);
    std::string ShownText() const override;

    // A style of the theme. A colour set before by hand stays.
    void SetStyle(std::string_view name);
    const TextStyle& Style() const { return m_style; }
    // For everything that differs from the theme: font, size, align, wrap, maximumLines, minimumSize, maximumSize …
    // The colour is that of SetColour().
    void SetStyle(const TextStyle& style);
    template <class Change>
    void ChangeStyle(Change change) {
        TextStyle style = m_style;
        change(style);
        SetStyle(style);
    }
    void SetVerticalAlign(VerticalAlign align);

    // Without wrapping; and the height at a width.
    glm::vec2 PreferredSize() const;
    float HeightAt(float width) const;
    const TextLayout& Layout() const { return *LayoutFor(GetRect().Size()); }
    // The id of the link at a point of the canvas.
    std::string LinkAt(glm::vec2 canvasPoint) const;

    Wish WidthWish() const override;
    Wish HeightWish(float width) const override;
    void Draw(DrawList& list, const Box& box) override;

private:
    using LayoutPointer = std::shared_ptr<const TextLayout>;
    const LayoutPointer& LayoutFor(glm::vec2 size) const;
    const LayoutPointer& Unlimited() const;
    glm::vec2 TextOrigin(const Box& box, const TextLayout& layout) const;
    TextStyle StyleWithColour() const;
    void Forget();

    std::string m_text;
    TextStyle m_style;
    VerticalAlign m_verticalAlign = VerticalAlign::Top;
    mutable LayoutPointer m_layout;
    mutable LayoutPointer m_unlimited;
    mutable glm::vec2 m_layoutSize{-1};
    mutable Colour m_layoutColour;
};

// Makes the links of the label beside it work.
class LabelLinks : public Component, public TakesClick {
public:
    Event<const std::string&> onLink;  // the id
    void OnWake() override;
    void OnClick(PointerEvent& event) override;
};

}  // namespace engine
