#include "foundation/widgets/ui_text.h"

#include "foundation/text_catalog.h"

namespace ostrel {

void UI_Text::SetText(std::string text, const engine::Colour& colour, int size, HeaderType type) {
    static constexpr const char* kStyles[] = {"", "header1", "header2", "header3", "body", "placeHolder", "alert"};
    if (type != HeaderType::None) SetStyle(kStyles[static_cast<int>(type)]);
    if (colour != engine::kTransparent) SetColour(colour);
    if (size != 0) m_customSize = size;
    if (m_customSize != 0)
        ChangeStyle([&](engine::TextStyle& style) {
            style.lineHeight *= static_cast<float>(m_customSize) / style.size;
            style.size = static_cast<float>(m_customSize);
        });
    Label::SetText(std::move(text));
}

void UI_Text::SetTextFromCatalog(const std::string& key, const engine::Colour& colour, int size, HeaderType type) {
    SetText(TextOf(key), colour, size, type);
}

}  // namespace ostrel
