#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "configurator3d/ui/group_color_button_behaviour.h"
#include "configurator3d/ui/share_color_heroes.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/input_field.h"
#include "refdata/colors/color_button_behaviour.h"

namespace ostrel {

// Gives a colour to colour areas, heroes, slots of the template, or a text. Above stands what is being coloured, one
// swatch each, with one for all of them together; below the colours to choose from.
class CustomConfiguratorUI_ColorsTab : public CustomConfigurator_TabBase {
public:
    using Area = std::shared_ptr<AreaColore>;
    using Hero = std::shared_ptr<HeroData>;
    using Heroes = std::vector<Hero>;
    using Patch = std::shared_ptr<CustomPatchInfo>;
    using Palette = Enums::PatchColorPalette;

    void Init() override;
    void Show(bool show) override;

    // --- openers: without an area or a hero, all of them are coloured together
    void OnAreaColoreEditColorButtonPressedCallback(const AreaColoreMetaCollection& collection, const Area& area);
    void OnHeroEditColorButtonPressedCallback(const Heroes& heroes, const Hero& hero);
    void OnTemplateColorEditButtonPressedCallback(int slot);
    void OnFontColorEditButtonPressedCallback(const Patch& patch, bool mainFontColor);

    void OnSearchPantoneCColor(const std::string& text);
    void OnPaletteChanged(int value);
    void ResetTempColors();

private:
    using Swatch = ColorButtonBehaviour;
    using Swatches = std::vector<engine::Ref<Swatch>>;
    enum class Mode { Areas, Heroes, Template, Text };
    // Codes of palettes. What is coloured together takes the colours that all of them have.
    using Palettes = std::set<std::string>;

    // What is coloured. `isNew`: it blinks, and the colours below follow.
    void CompileTab_AreaColoreColors(const Area& area, bool isNew);
    void CompileTab_HeroColors(const Hero& hero, bool isNew);
    void CompileTab_TemplateColors(int slot, bool isNew);
    void CompileTab_TextColors(const Patch& patch, bool mainFontColor);
    void SelectAllAreas();
    void SelectAllHeroes();
    void Begin(Mode mode, std::string title);
    void ShowWithWholePalette();
    void ShowSubtitle(std::string text);
    void ShowGroupSubtitle(const std::vector<std::string>& names);
    void InstantiateGroupButton(const std::vector<std::string>& colors, std::function<void()> onClick);
    Swatch& AddTargetButton();
    void Select(const std::function<bool(const Swatch&)>& isSelected);
    void SelectAll();
    void OnTargetColorButtonSelected(Swatch& swatch);
    void OnAreaSwatch(Swatch& swatch);
    void OnHeroSwatch(Swatch& swatch);
    void OnTemplateSwatch(Swatch& swatch);

    // --- a colour was chosen
    void OnAvailableColorSelected(const ColorData& color);
    void OnAvailableColorSelectedCallback_AreaColore(const std::string& colorID);
    void OnAvailableColorSelectedCallback_Hero(const std::string& colorID);
    void OnAvailableColorSelectedCallback_Template(const std::string& colorID);
    void OnAvailableColorSelectedCallback_Text(const std::string& colorID);
    void ApplyHeroColorsToAllRelatedHeroes(const std::string& colorID);

    // --- the colours to choose from
    void CompilePaletteColors(const Palettes& codes, bool isPantone);
    void UpdatePaletteBySelectedColorButton(Palette palette, const Palettes& codes);
    void ShowPaletteChoice(bool hasChoice, bool hasSearch);
    void CompileAvailableColors(Palette palette, const Palettes& codes);
    void MarkAvailableColor();

    std::string ColorOf(const CustomMetadata_AreaColore& area) const;
    std::string ColorOfSlot(int slot, const std::string& defaultColor) const;
    std::string NamesOfHero(const std::string& heroName) const;
    Palettes PalettesOfHero(const std::string& heroName) const;

    UI_PARTS(UI_Button, subtitle);
    UI_PARTS(UI_Button, designinfoButton);
    UI_PARTS(engine::Object, sectionColorButtonsContainer, groupColorPosition);
    UI_PARTS(CustomConfiguratorUI_GroupColorButtonBehaviour, groupColorCollection);
    UI_PARTS(engine::Object, paletteRow);
    UI_PARTS(engine::DropDown, colorPaletteDropdown);
    UI_PARTS(engine::InputField, searchInputField);
    UI_PARTS(engine::Object, availableColorButtonContaier, noColorFound, brilliantHint);
    UI_PARTS(engine::Template, targetSwatch, paletteSwatch);

    Mode m_mode = Mode::Areas;
    Swatches currentCollectionColorButtons, availableColorButtons;
    Area selectedAreaColore;
    AreaColoreMetaCollection currentAreaCollection{Enums::AreaColoreCategory::NONE};
    Hero selectedHeroData;
    Heroes selectedHeroDataList;
    ShareColorHeroCollection shareColorHeroCollection;
    int selectedTemplateColorIndex = 0;
    Patch selectedPatch;
    bool selectedMainFontColor = true;
    Palette currentDisplayedColorPalette = Palette::OstrelColor;
    std::optional<std::pair<Palette, Palettes>> m_shownColors;
    // What was picked here, for areas and slots that the custom does not hold.
    std::map<std::string, std::string> tempSelectedAreaNameColorDictionary;
    std::map<int, std::string> tempSelectedTemplateColorDictionary;
};

}  // namespace ostrel
