#pragma once
#include "engine/ui/controls/control.h"

namespace engine {

// What input fields and drop-downs have in common: the frame, its name above, what is wrong below, icon and unit.
class Field : public Control {
public:
    void SetCaption(std::string text);
    const std::string& Caption() const { return m_caption; }
    // Empty: all is well.
    void SetError(std::string text);
    const std::string& Error() const { return m_error; }
    void SetPlaceholder(std::string text);
    const std::string& Placeholder() const { return m_placeholder; }
    void SetIcon(std::string_view name);  // before the text
    void SetUnit(std::string text);       // at the end: "cm", "10/20"
    void SetHeight(float height);         // of the frame: 56, in rows 48

    Wish WidthWish() const override { return {120, 320}; }
    Wish HeightWish(float width) const override;

protected:
    Box FrameBox(const Box& box) const;
    virtual Box InnerBox(const Box& frame) const;  // where the text goes
    void DrawFrame(DrawList& list, const Box& box, bool isActive);
    Box FocusBox(const Box& box) const override { return FrameBox(box); }
    float ErrorHeight(float width) const;
    static constexpr float kPadding = 16;

    std::string m_placeholder;
    float m_frameHeight = 56;

private:
    std::string m_caption, m_error, m_icon, m_unit;
};

}  // namespace engine
