#pragma once
#include "engine/core/records/named_enum.h"
#include "engine/ui/controls/label.h"

namespace ostrel {

// The label of panels: <label>. Its type picks a text style of the theme; colour and size may differ from it.
class UI_Text : public engine::Label {
public:
    NAMED_MEMBER_ENUM(HeaderType, None = 0, Header1 = 1, Header2 = 2, Header3 = 3, Body = 4, PlaceHolder = 5, Alert = 6)

    using engine::Label::Label;

    // Transparent black, 0 and None keep what there is.
    void SetText(std::string text, const engine::Colour& colour = engine::kTransparent, int size = 0,
                 HeaderType type = HeaderType::None);
    void SetTextFromCatalog(const std::string& key, const engine::Colour& colour = engine::kTransparent, int size = 0,
                            HeaderType type = HeaderType::None);
    void SetTextColor(const engine::Colour& colour) { SetColour(colour); }
    const std::string& GetText() const { return Text(); }

private:
    int m_customSize = 0;  // outlasts a change of type
};

}  // namespace ostrel
