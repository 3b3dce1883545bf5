#pragma once
#include "engine/core/fields.h"
#include "refdata/colors/color_button_behaviour.h"

namespace ostrel {

struct AreaClass;

enum class TextColorMode { Text, Outline };

// Shows the colour that a text has, or would get, on a swatch.
void ShowTextColor(ColorButtonBehaviour& swatch, const AreaClass& area, TextColorMode mode);

// The brand's colours, for the text in the selected area or for its outline.
class TextColorTab : public engine::Component {
public:
    engine::Event<> onBack;
    void OnLogoTextColorOrOutlineSelected(TextColorMode mode);

    void OnWake() override;
    void OnEnable() override { CompileLogoTextColors(); }

private:
    void CompileLogoTextColors();
    void ApplyColor(const OstrelColorDescriptor& color);
    void Refresh();

    UI_PARTS(UI_Button, colorsBackButton);
    UI_PARTS(ColorButtonBehaviour, TextColorTabButton, TextOutlineColorTabButton);
    UI_PARTS(engine::Object, TextColorTabAvailableColorsContainer);
    UI_PARTS(engine::Template, ColorButtonTemplate);
    std::vector<engine::Ref<ColorButtonBehaviour>> m_swatches;
    TextColorMode m_mode = TextColorMode::Text;
};

}  // namespace ostrel
