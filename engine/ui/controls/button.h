#pragma once
#include "engine/ui/controls/control.h"
#include "engine/ui/controls/icon_text.h"
#include "engine/ui/controls/shows_text.h"

namespace engine {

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
    virtual void SetIcon(std::string_view name);
    void SetStyle(std::string_view name);
    void SetLook(const ControlStyle& look);
    void SetHeight(float height);  // 56; 48 in rows, 64 at the foot of a wizard
    // For everything else: text style, align, padding, size of the icon.
    template <class Change>
    void ChangeContent(Change change) {
        change(m_content);
        m_content.Forget();
        MarkLayout();
    }
    const IconText& Content() const { return m_content; }
    // On a narrow canvas a button with an icon leaves out its text.
    void SetCompact(bool compact);
    bool hasRipple = true;

    void OnClick(PointerEvent& event) override;
    bool GoesOnFrom(const Object& clicked) const override;
    void OnSubmit() override;
    void OnPointerDown(PointerEvent& event) override;
    Wish WidthWish() const override;
    Wish HeightWish(float width) const override;

protected:
    const ControlStyle& Look() const override { return m_look; }
    void DrawControl(DrawList& list, const Box& box, const BoxStyle& style) override;

private:
    bool ShowsIconOnly() const;
    ControlStyle m_look;
    IconText m_content;
    bool m_isCompact = false;
    float m_height = 56;
};

}  // namespace engine
