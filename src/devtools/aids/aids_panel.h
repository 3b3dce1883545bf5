#pragma once
#include "devtools/aids/color_picker_controller.h"
#include "devtools/aids/debug_aids.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/toggle.h"

namespace ostrel {

// Fields and buttons for the small aids, which have none of their own.
class AidsPanel : public engine::Component {
public:
    void OnWake() override;
    void OnFrame() override;

private:
    void ExportPalette();
    void ReadColorTables();

    UI_PARTS(engine::InputField, colorID, sku, date, exportName);
    UI_PARTS(engine::Label, colorIndex, cacheState, tableCounts);
    UI_PARTS(engine::DropDown, palette);
    UI_PARTS(engine::Toggle, deletesCache, deletesPreferences, simpleFormat, readsPantone, readsOstrel);
    engine::Ref<DebugColorFinder> m_finder;
    engine::Ref<ColorPickerController> m_tables;
};

void RegisterAidsPanels();

}  // namespace ostrel
