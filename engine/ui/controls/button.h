#pragma once
#include "engine/ui/controls/control.h"
#include "engine/ui/controls/shows_text.h"

namespace engine {

// What a button shows on its ground: icon, text, or both. Also for those who draw a button of their own.
struct ButtonContent {
    std::string text;
    std::string icon;       // a name of the theme, before the text
    std::string iconAfter;  // behind it
    float iconSize = 24;
    float padding = 24;
    TextStyle textStyle;
    float Width() const;
    void Draw(DrawList& list, const Box& box, const Colour& colour) const;

private:
    friend class Button;
    const std::shared_ptr<const TextLayout>& Layout(float width) const;
    mutable std::shared_ptr<const TextLayout> m_layout;
    mutable float m_layoutWidth = -1;
};

// A press on it means one thing. Children, if any, lie on its ground: a tile or a row is a button, too.
class Button : public Control, public TakesClick, public ShowsText {
public:
    // "primary", "secondary", "quiet", "danger", or any other box of the theme.
    explicit Button(std::string_view style = "secondary");

    Event<> onClick;
    // Raises the event, also on a disabled button.
    void Click() { onClick.Raise(); }

    const std::string& Text() const { return m_content.text; }
    virtual void SetText(std::string text);
    std::string ShownText() const override { return m_content.text; }
    void SetIcon(std::string_view name);
    void SetIconAfter(std::string_view name);
    void SetIconSize(float size);
    virtual void SetStyle(std::string_view name);
    void SetBox(const ControlStyle& style);
    void SetTextStyle(std::string_view name);
    enum class Size : uint8_t { Small, Normal, Large };  // 48, 56, 64 high
    void SetSize(Size size);
    bool hasRipple = true;

    void OnClick(PointerEvent& event) override;
    void OnSubmit() override;
    void OnPointerDown(PointerEvent& event) override;
    Wish WidthWish() const override;
    Wish HeightWish(float width) const override;
    void Draw(DrawList& list, const Box& box) override;

protected:
    ControlStyle m_style;
    ButtonContent m_content;
    float m_height = 56;
};

}  // namespace engine
