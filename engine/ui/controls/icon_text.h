#pragma once
#include <memory>
#include <string>

#include "engine/ui/theme.h"

namespace engine {

// Icon, one line of text, icon: what stands on a button, a badge, a chip.
struct IconText {
    std::string text;
    std::string icon;       // a name of the theme
    std::string iconAfter;  // behind the text
    float iconSize = 24;
    float padding = 24;
    float paddingAtIcon = -1;  // on the side of an icon; negative: the same
    float gap = 10;            // between icon and text
    TextAlign align = TextAlign::Centre;
    TextStyle textStyle;

    float Width() const;
    // Text that finds no room ends with "…".
    void Draw(DrawList& list, const Box& box, const Colour& colour) const;
    void Forget() const { m_whole = m_cut = nullptr; }  // after a change of text or style

private:
    using LayoutPointer = std::shared_ptr<const TextLayout>;
    LayoutPointer LayOut(float width) const;
    const LayoutPointer& Whole() const;
    const LayoutPointer& Fitting(float width) const;
    float PaddingAt(const std::string& side) const {
        return side.empty() || text.empty() || paddingAtIcon < 0 ? padding : paddingAtIcon;
    }
    float LeftPadding() const { return PaddingAt(icon); }
    float RightPadding() const { return PaddingAt(iconAfter); }
    float IconRoom() const;
    mutable LayoutPointer m_whole, m_cut;
    mutable float m_cutWidth = -1;
};

}  // namespace engine
