#include "store/send/sts_colors_selector.h"

#include "engine/core/text/text.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "store/club_colors.h"

namespace ostrel {

void STSColorsSelector::OnWake() {
    closeColors->onClick.Add(this, [this] { Close(); });
}

void STSColorsSelector::Ask(ColorAction onChosen) {
    m_onChosen = std::move(onChosen);
    Tab().Open();
    Get<engine::FocusScope>()->Take(nullptr);
    engine::Object& chips = colorButtonContainer->Content();
    if (chips.ChildCount() > 0) return;
    for (const OstrelColorDescriptor& color : DatabaseDictionariesHelper::ColorsDictionary().Rows()) {
        if (engine::Contains(color.ColorNumber, "*")) continue;
        engine::Object& chip = *engine::Instantiate(*colorButton, chips);
        chip.GetInChildren<ClubColor>()->Show(color.ColorNumber, color.HEX);
        chip.Get<engine::Button>()->onClick.Add(this, [this, color] {
            Close();
            m_onChosen(color);
        });
    }
}

}  // namespace ostrel
