#pragma once
#include "configurator3d/ui/patches/patch_slot.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/toggle.h"
#include "foundation/product_enums.h"
#include "refdata/colors/color_button_behaviour.h"

namespace ostrel {

struct CustomPatchInfo;

// The name or number of one slot. Choosing a font makes it.
class PatchTextPanel : public engine::Component {
public:
    engine::Event<> onGenerated;

    void Compile(PatchSlot slot);
    void OnWake() override;

private:
    using Patch = std::shared_ptr<CustomPatchInfo>;
    Patch Text() const;

    void EnableAvailableFontsInFontsView();
    void UpdatePatchTextRelatedInfoAndButtons();
    void OnFontChangedCallback(OstrelFontType font);
    void OnFontOutlineToggleValueChanged(bool hasOutline);

    UI_PARTS(engine::ScrollView, scrollRect);
    UI_PARTS(engine::Object, fontToggleGroup, createPatchDisclaimer, textSettings);
    UI_PARTS(engine::Object, textOutlineColorContainer, textOutlineToggleContainer);
    UI_PARTS(engine::Template, fontEntry);
    UI_PARTS(engine::InputField, textHeight);
    UI_PARTS(ColorButtonBehaviour, textMainColorButton, textOutlineColorButton);
    UI_PARTS(engine::Toggle, textOutlineToggle);
    PatchSlot m_slot;
};

}  // namespace ostrel
