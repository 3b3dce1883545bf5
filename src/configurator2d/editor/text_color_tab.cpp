#include "configurator2d/editor/text_color_tab.h"

#include "configurator2d/editor/logo_manager_2d.h"
#include "engine/core/log.h"
#include "refdata/tables/database_dictionaries_helper.h"

namespace ostrel {
namespace {

const OstrelColorDescriptor* TextColorOf(const AreaClass& area, TextColorMode mode) {
    const auto& colors = DatabaseDictionariesHelper::ColorsDictionary();
    const bool isText = mode == TextColorMode::Text;
    const auto* color = colors.Find(isText ? area.currentFontTextColorId : area.currentFontOutlineColorId);
    return color ? color : colors.Find(isText ? kDefaultTextColor : kDefaultOutlineColor);
}

bool IsOfferedForTexts(const std::string& colorNumber) {
    return colorNumber != "11" && colorNumber.find('*') == std::string::npos;
}

void MarkSwatch(ColorButtonBehaviour& swatch, bool isChosen) {
    using enum ColorButtonBehaviour::ButtonState;
    swatch.ChangeButtonState(isChosen ? SELECTED : UNSELECTED);
}

}  // namespace

void ShowTextColor(ColorButtonBehaviour& swatch, const AreaClass& area, TextColorMode mode) {
    const OstrelColorDescriptor* color = TextColorOf(area, mode);
    if (color && swatch.IsActive()) swatch.UpdateColor(*color);
}

void TextColorTab::OnWake() {
    if (!LogoManager2D::Self()) return SetEnabled(false);  // its file is shown alone
    colorsBackButton->onClick.Add(this, [this] { onBack.Raise(); });
    TextColorTabButton->onClick.Add(this, [this] { OnLogoTextColorOrOutlineSelected(TextColorMode::Text); });
    TextOutlineColorTabButton->onClick.Add(this, [this] { OnLogoTextColorOrOutlineSelected(TextColorMode::Outline); });
    LogoManager2D::Self()->onChanged.Add(this, &TextColorTab::Refresh);
}

void TextColorTab::CompileLogoTextColors() {
    TextColorTabAvailableColorsContainer->DestroyChildren();
    m_swatches.clear();
    const auto& colors = DatabaseDictionariesHelper::ColorsDictionary();
    for (const OstrelColorDescriptor& color : colors.Rows()) {
        if (!IsOfferedForTexts(color.ColorNumber) || colors.Find(color.ColorNumber) != &color) continue;
        engine::Object& object = *engine::Instantiate(*ColorButtonTemplate, *TextColorTabAvailableColorsContainer);
        object.SetName("textColor" + color.ColorNumber);
        m_swatches.emplace_back(object.Get<ColorButtonBehaviour>())
            ->Compile(color, 0, [this](ColorButtonBehaviour& swatch) { ApplyColor(*swatch.MyColorDescriptor()); });
    }
}

void TextColorTab::OnLogoTextColorOrOutlineSelected(TextColorMode mode) {
    m_mode = mode;
    Refresh();
}

void TextColorTab::ApplyColor(const OstrelColorDescriptor& color) {
    engine::Log("Pressed a color available in tab panel " + color.ColorName());
    if (m_mode == TextColorMode::Text)
        LogoManager2D::Self()->FontColorClick(color.ColorNumber);
    else
        LogoManager2D::Self()->FontOutlineColorClick(color.ColorNumber);
}

void TextColorTab::Refresh() {
    const AreaClass* area = LogoManager2D::Self()->Selected();
    if (!IsActive() || !area) return;
    ShowTextColor(*TextColorTabButton, *area, TextColorMode::Text);
    ShowTextColor(*TextOutlineColorTabButton, *area, TextColorMode::Outline);
    MarkSwatch(*TextColorTabButton, m_mode == TextColorMode::Text);
    if (TextOutlineColorTabButton->IsActive()) MarkSwatch(*TextOutlineColorTabButton, m_mode == TextColorMode::Outline);
    const OstrelColorDescriptor* chosen = TextColorOf(*area, m_mode);
    for (const auto& swatch : m_swatches)
        MarkSwatch(*swatch, chosen && swatch->MyColorDescriptor()->ColorNumber == chosen->ColorNumber);
}

}  // namespace ostrel
