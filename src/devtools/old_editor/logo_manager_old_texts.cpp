// The kind of an area's layer, fonts and their colours.
#include "configurator2d/artwork/text_layer.h"
#include "configurator2d/kit_product.h"
#include "devtools/old_editor/logo_manager_old.h"
#include "devtools/prototype/poc_config.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/dialogs.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {
namespace {

int FontCount() {
    return int(engine::AllMembers<OstrelFontType>().size());
}

std::string NameOfFont(int id) {
    return DatabaseDictionariesHelper::FontName(std::to_string(id));
}

bool IsLettered(Enums::PatchTypeEnum kind) {
    return kind == Enums::PatchTypeEnum::text || kind == Enums::PatchTypeEnum::numbers;
}

}  // namespace

void LogoManagerOLD::ShowPanelOf(Kind kind) {
    m_panel = kind == Kind::logo ? Panel::Logo : IsLettered(kind) ? Panel::Text : Panel::None;
    if (m_panel != Panel::Text || !Selected()) return;
    EnableAvailableFontsInFontsView(*Selected());
    if (Selected()->currentFontId >= 0) lastFontClickedId = Selected()->currentFontId;
}

void LogoManagerOLD::SwitchAreaLogoText() {
    if (!HasSelection()) return;
    if (IsLettered(currentLogoAreaType))
        currentLogoAreaType = Kind::logo;
    else if (Selected()->textEnabled || Selected()->numbersEnabled)
        currentLogoAreaType = Selected()->textEnabled ? Kind::text : Kind::numbers;
    ShowPanelOf(currentLogoAreaType);
    onChanged.Raise();
}

void LogoManagerOLD::LayerTypeClick(Kind layertype) {
    if (layertype == currentLogoAreaType || !HasSelection()) return;
    if (CanEdit()) {
        const auto swap = [this, layertype] {
            SwitchLayerType(layertype);
            if (const OstrelType type = m_item->ostrelType; type < OstrelType::SHIRT || type > OstrelType::SOCKS)
                engine::LogError(
                    engine::Format("Screenshot type not supported for type {0}", engine::MemberName(type)));
        };
        return Ask(m_selection.Current(), {"OSTREL_CUSTOM", "SWAP_LOGO_INTERFACE_ALERT"}, swap);
    }
    SwitchLayerType(layertype);
    if (const int font = Selected()->baseFontId; IsLettered(layertype) && font >= 0)
        Delayer::Frames(this, 3, engine::Guard(m_selection.Current(), [this, font] { FontClick(font); }));
}

void LogoManagerOLD::SwitchLayerType(Kind layertype) {
    currentLogoAreaType = layertype;
    if (layertype == Kind::logo || IsLettered(layertype)) {
        ClearAllScene();
        Selected()->lastEditedLogoType = layertype;
        ShowPanelOf(layertype);
    }
    onChanged.Raise();
}

// --- fonts

int LogoManagerOLD::GetFontItByName(const std::string& fontName) {
    for (int id = 0; id < FontCount(); ++id)
        if (engine::ContainsIgnoringCase(NameOfFont(id), fontName)) return id;
    return -1;
}

void LogoManagerOLD::EnableAvailableFontsInFontsView(const ProjectedArea& area) {
    const std::string key = m_item->ProductID() + "_" + area.tag;
    const OstrelAreaDescriptor* row = DatabaseDictionariesHelper::AreasDictionary().Find(key);
    if (!row) return engine::LogError("Info font area non presenti per il prodotto: " + key);
    m_offeredFonts.clear();
    for (const std::string& name : row->AreaFonts)
        for (int id = 0; id < FontCount(); ++id)
            if (engine::EqualIgnoringCase(NameOfFont(id), name) && PocConfig::Self().IsFontAvailable(name))
                m_offeredFonts.insert(id);
}

bool LogoManagerOLD::CheckFontOutlineSupported() const {
    const auto font = FontsWithoutOutline(lastFontClickedId);
    return font != FontsWithoutOutline::Barca && font != FontsWithoutOutline::SFCollegiate;
}

void LogoManagerOLD::FontClick(int id) {
    if (id < 0 || id >= FontCount()) return engine::LogError("Font not found");
    lastFontClickedId = id;
    if (!Selected()) return;
    Selected()->currentFontId = id;
    GenerateFontTexture(id);
}

void LogoManagerOLD::FontColorClick(const OstrelColorDescriptor& color) {
    if (!Selected()) return;
    Selected()->currentFontTextColorId = color.ColorNumber;
    GenerateFontTexture(lastFontClickedId);
}

void LogoManagerOLD::FontOutlineColorClick(const OstrelColorDescriptor& color) {
    if (!Selected()) return;
    Selected()->currentFontOutlineColorId = color.ColorNumber;
    GenerateFontTexture(lastFontClickedId, true);
}

void LogoManagerOLD::GenerateFontTexture(int id, bool withOutline) {
    ProjectedArea& area = *Selected();
    if (previousType != currentLogoAreaType || previousArea != selectedAreaId) area.textOutlineEnabled = false;
    previousType = currentLogoAreaType;
    previousArea = selectedAreaId;
    if (withOutline) area.textOutlineEnabled = true;
    if (!IsLettered(currentLogoAreaType) || id < 0) return onChanged.Raise();

    // The 2D editor draws it, on a copy: it would also place the text in its own way.
    AreaClass sample = area;
    sample.lastEditedLogoType = currentLogoAreaType;
    const auto font = [hasOutline = area.textOutlineEnabled && CheckFontOutlineSupported()](int fontId) {
        return LayerStock::Font{FontManager::Self()->GetFont(OstrelFontType(fontId)).FontAsset(), hasOutline};
    };
    if (!ostrel::GenerateFontTexture(sample, id, {.font = font, .color = BrandColor})) return;

    area.logoTexOriginal = area.logoTexModified = sample.logoTexModified;
    area.hasTextGenerated = area.isLogoModified = true;
    area.hasLogoGenerated = area.isLogoPositioned = false;
    SetState(State::reset);
    SetLogosDirty();
    ResetLogoPlanePositionAndScale(true, false);
    UpdateLogoPlaneSizeToTexture(area, area.logoTexModified, area.lastEditedLogoType);
}

}  // namespace ostrel
