#pragma once
#include "engine/ui/controls/button.h"

namespace engine {

// A word or a count on a soft ground: "good", "warn", "bad", "accent", "quiet", "ink", "count".
class Badge : public Graphic, public ShowsText {
public:
    explicit Badge(std::string_view kind = "quiet");
    void SetKind(std::string_view kind);
    void SetBox(const BoxStyle& style);  // a state's own colours
    void SetText(std::string text);
    const std::string& Text() const { return m_content.text; }
    void SetIcon(std::string_view name);
    std::string ShownText() const override { return m_content.text; }
    Wish WidthWish() const override;
    Wish HeightWish(float) const override;
    void Draw(DrawList& list, const Box& box) override;

private:
    BoxStyle m_style;
    ButtonContent m_content;
    bool m_isCount = false;
};

}  // namespace engine
