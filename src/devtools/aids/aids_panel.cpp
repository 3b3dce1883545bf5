#include "devtools/aids/aids_panel.h"

#include "devtools/aids/data_asset_to_json_converter.h"
#include "devtools/parts/tool_parts.h"
#include "engine/core/text/text.h"
#include "engine/ui/panels/panels.h"
#include "refdata/colors/color_manager.h"

namespace ostrel {
namespace {

// In the order of the panel's list.
const ColorPaletteSO& PaletteAt(int index) {
    const ColorManager& colors = *ColorManager::Self();
    const std::array palettes{&colors.GetColorCFSO(), &colors.GetColorCSSO(), &colors.GetColorPantoneCFSO(),
                              &colors.GetColorPantoneCSSO(), &colors.GetColorMadeiraSO()};
    return *palettes.at(index);
}

}  // namespace

void AidsPanel::OnWake() {
    engine::Object& object = GetObject();
    m_finder = object.Add<DebugColorFinder>();
    object.Add<BasicScreenShot>();
    auto* updates = object.Add<CatalogSKUUpdate_Test>();
    auto* icons = object.Add<RenderIcons>();
    sku->onChanged.Add(this, [updates](const std::string& text) { updates->SKU = text; });
    date->onChanged.Add(this, [updates](const std::string& text) { updates->date = text; });
    const auto clear = [this] {
        GetObject().Add<DeleteCache>(deletesCache->IsOn(), deletesPreferences->IsOn(), *cacheState);
    };
    ConnectButtons(*this, {{"checkSku", [updates] { updates->SKUUpdateCheck(); }},
                           {"checkDate", [updates] { updates->DateParsingCheck(); }},
                           {"renderIcons", [icons] { icons->DoScreenShoot(); }},
                           {"clear", clear},
                           {"exportPalette", [this] { ExportPalette(); }},
                           {"readTables", [this] { ReadColorTables(); }}});
}

void AidsPanel::OnFrame() {
    if (!ColorManager::Self()) return;
    m_finder->ColorPaletteSO = &PaletteAt(palette->Index());
    m_finder->ColorPaletteName = colorID->Text();
    colorIndex->SetText(engine::Format("Position {0}", m_finder->resultIndex));
    if (m_tables)
        tableCounts->SetText(engine::Format("{0} Pantone, {1} Madeira, {2} Ostrel", m_tables->pantoneCColorsList.size(),
                                            m_tables->pantoneMadeiraColorsList.size(),
                                            m_tables->ostrelColorsList.size()));
}

void AidsPanel::ExportPalette() {
    auto& converter = *GetObject().GetOrAdd<DataAssetToJsonConverter>();
    converter.asset = {palette->ShownCaption(), PaletteAt(palette->Index())};
    converter.fileName = exportName->Text();
    converter.customPaletteExportFormat = simpleFormat->IsOn();
    converter.SaveIntoJson();
}

void AidsPanel::ReadColorTables() {
    if (m_tables) GetObject().DestroyComponent(*m_tables);
    m_tables = GetObject().Add<ColorPickerController>();
    m_tables->compilePantoneSO = readsPantone->IsOn();
    m_tables->compileOstrelSO = readsOstrel->IsOn();
}

void RegisterAidsPanels() {
    engine::Panels::Self().AddComponent<AidsPanel>("AidsPanel");
    engine::Panels::Self().AddComponent<DebugInfo>("DebugInfo");
}

}  // namespace ostrel
