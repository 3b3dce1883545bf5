#pragma once
#include "engine/ui/controls/control.h"
#include "engine/ui/controls/icon_text.h"

namespace engine {

// What input fields and drop-downs have in common: the frame, its name above, what is wrong below, icon and unit.
class Field : public Control {
public:
    Field();
    void SetCaption(std::string text);
    const std::string& Caption() const { return m_caption.text; }
    void SetError(std::string text);  // empty: all is well
    const std::string& Error() const { return m_error; }
    void SetWrong(bool isWrong);  // the outline alone: what is wrong stands elsewhere
    void SetPlaceholder(std::string text);
    const std::string& Placeholder() const { return m_placeholder.text; }
    void SetIcon(std::string_view name);  // before the text
    void SetUnit(std::string text);       // at the end: "cm", "10/20"
    const std::string& Unit() const { return m_unit.text; }
    void SetFrameHeight(float height);  // 56; 48 in rows
    void SetQuiet(bool quiet);          // a text that can be changed: its frame shows only when it is used

    void OnSelect() override;
    Wish WidthWish() const override { return {96, 320}; }
    Wish HeightWish(float width) const override;

protected:
    const ControlStyle& Look() const override;
    void DrawControl(DrawList& list, const Box& box, const BoxStyle& style) override;
    virtual void DrawContent(DrawList& list, const Box& inner, const Colour& colour) = 0;
    virtual bool IsActiveField() const { return HasFocus(); }  // drawn with the accent
    Box FocusBox(const Box&) const override { return {}; }
    Box FrameBox(const Box& box) const;
    Box InnerBox(const Box& frame) const;  // where the text goes
    void DrawPlaceholder(DrawList& list, const Box& inner) const {
        m_placeholder.Draw(list, inner, PlaceholderColour());
    }

    float m_frameHeight = 56;
    bool m_isQuiet = false;
    bool m_fillsHeight = false;  // the frame takes all the height that there is
    std::string m_iconAfter;

private:
    static Colour PlaceholderColour();
    float CaptionRoom() const { return m_caption.text.empty() ? 0 : 28; }
    const std::shared_ptr<const TextLayout>& ErrorLayout(float width) const;
    float ErrorRoom(float width) const;
    IconText m_caption, m_placeholder, m_unit;
    std::string m_icon, m_error;
    bool m_isWrong = false;
    mutable std::shared_ptr<const TextLayout> m_errorLayout;
    mutable float m_errorWidth = -1;
};

}  // namespace engine
