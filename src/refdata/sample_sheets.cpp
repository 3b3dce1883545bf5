/*
 * Fills two pages with samples when they start: the colour palettes as swatches, and the fonts as
 * rendered names and numbers. Both load small templates from their own panel, once for each group,
 * swatch or font, and fill in the named places. They read the colour, font and lettering managers
 * through Self() without a check, so those must exist before a sheet starts.
 */
#include "refdata/sample_sheets.h"

#include "engine/ui/controls/image.h"
#include "engine/ui/panels/panels.h"
#include "foundation/widgets/ui_text.h"
#include "refdata/colors/color_button_behaviour.h"
#include "refdata/colors/color_manager.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/lettering/text_texture_manager.h"

namespace ostrel {

namespace {

// Adds one titled group to the sheet. An empty palette still gets its title, with no swatches
// under it.
void AddSwatches(engine::Object& sheet, const char* title, const std::vector<ColorData>& colors) {
    engine::Object& group = *engine::Panels::Self().Load("SwatchSheet/group", sheet);
    group.Find("title")->Get<UI_Text>()->SetText(title);
    for (size_t i = 0; i < colors.size(); ++i) {
        auto* swatch = engine::Panels::Self().Load<ColorButtonBehaviour>("SwatchSheet/swatch", *group.Find("swatches"));
        // A tap turns the state of that swatch alone, so several can be chosen at once.
        swatch->Compile(colors[i], int(i), [](ColorButtonBehaviour& tapped) {
            const bool isChosen = tapped.CurrentButtonState() == ColorButtonBehaviour::ButtonState::SELECTED;
            tapped.ChangeButtonState(isChosen ? ColorButtonBehaviour::ButtonState::UNSELECTED
                                              : ColorButtonBehaviour::ButtonState::SELECTED);
        });
        // The second swatch shows the chosen state and the last one the disabled state. Of five
        // colours these are indices 1 and 4; with two colours one swatch shows both, and a single
        // colour is just disabled.
        if (i == 1) swatch->ChangeButtonState(ColorButtonBehaviour::ButtonState::SELECTED);
        if (i + 1 == colors.size()) swatch->SetInteractable(false);
    }
}

}  // namespace

void SwatchSheet::OnStart() {
    const ColorManager& colors = *ColorManager::Self();
    AddSwatches(GetObject(), "Brand", colors.GetColorListFromOstrelCFPalette());
    AddSwatches(GetObject(), "Pantone", colors.GetColorListFromPantoneCFPalette());
    AddSwatches(GetObject(), "Threads", colors.GetColorListFromMadeiraPalette());
}

void LetteringSheet::OnStart() {
    const engine::Colour face = engine::kWhite, outline{0.78f, 0.06f, 0.18f, 1};
    // The same height for every sample, so the fonts can be compared with each other.
    constexpr float kHeightOnProduct = 0.125f;
    for (const auto& entry : FontManager::Self()->fontCatalog.fonts) {
        engine::Object& row = *engine::Panels::Self().Load("LetteringSheet/row", GetObject());
        row.Find("font")->Get<UI_Text>()->SetText(entry.fontDisplayName);
        // Renders the text in the font of this row and puts the texture into the image at that
        // place. The thickness is the only difference between plain (0) and outlined (1).
        const auto show = [&](const char* place, const char* text, float thickness) {
            row.Find(place)->Get<engine::Image>()->SetTexture(
                TextTextureManager::Self()
                    ->GenerateTextTexture(text, entry.fontType, face, outline, thickness, kHeightOnProduct)
                    .texture);
        };
        show("name", "PLAYER", 0);
        show("number", "10", 0);
        // The outlined places of such a row stay as the template made them.
        if (!entry.outlineAvailable) continue;
        show("outlinedName", "PLAYER", 1);
        show("outlinedNumber", "10", 1);
    }
}

}  // namespace ostrel
