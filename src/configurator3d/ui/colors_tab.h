#pragma once
#include <map>
#include <string>
#include <vector>

#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "configurator3d/ui/share_color_heroes.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/input_field.h"
#include "refdata/color_button_behaviour.h"

namespace ostrel {

class CustomConfiguratorUI_GroupColorButtonBehaviour;
struct CustomMetadata;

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

    // --- openers
    void OnAreaColoreEditColorButtonPressedCallback(const AreaColoreMetaCollection& collection, const Area& area);
    void OnHeroEditColorButtonPressedCallback(const Heroes& heroes, const Hero& hero);
    void OnTemplateColorEditButtonPressedCallback(int slot);
    void OnFontColorEditButtonPressedCallback(const Patch& patch, bool mainFontColor);

    void OnSearchPantoneCColor(const std::string& text);
    void OnPaletteChanged(int value);
    void ResetTempColors();
    Palette GetCurrentDisplayedColorPalette() const { return currentDisplayedColorPalette; }

    void OnStart() override;

private:
    using Swatch = engine::Ref<ColorButtonBehaviour>;
    enum class Mode { Areas, Heroes, Template, Text };
    struct PaletteRule {
        bool pantoneAvailable = false;
        std::string modifier;  // a palette code that may restrict the brand's colours
    };

    // Each fills the upper half. Unless the palette is to stay as it is, the lower half, too.
    void CompileTab_AreaColoreColors(const Area& area, bool avoidCompilePalette);
    void CompileTab_HeroColors(const Hero& hero, bool avoidCompilePalette);
    void CompileTab_TemplateColors(int slot, bool avoidCompilePalette);
    void CompileTab_TextColors();
    void Begin(Mode mode, std::string title);
    void SelectAllAreas();
    void SelectAllHeroes();
    void ShowGroupSubtitle(const std::vector<std::string>& names);
    void ShowSubtitle(std::string text);
    void InstantiateGroupButton(const std::vector<std::string>& colors, std::function<void()> onClick);
    ColorButtonBehaviour& AddTargetButton();
    void MarkTargets(const std::string& name);
    void MarkAllTargets();
    void OnTargetColorButtonSelected(ColorButtonBehaviour& swatch);

    void OnAreaSwatch(ColorButtonBehaviour& swatch);
    void OnHeroSwatch(ColorButtonBehaviour& swatch);
    void OnTemplateSwatch(ColorButtonBehaviour& swatch);

    void OnAvailableColorSelected(const ColorData& color);
    void OnAvailableColorSelectedCallback_AreaColore(const std::string& colorID);
    void OnAvailableColorSelectedCallback_Hero(const std::string& colorID);
    void OnAvailableColorSelectedCallback_Template(const std::string& colorID);
    void OnAvailableColorSelectedCallback_Text(const ColorData& color);
    void ApplyHeroColorsToAllRelatedHeroes(const std::string& colorID);

    void CompilePaletteColors(const PaletteRule& rule, bool isPantone);
    void UpdatePaletteBySelectedColorButton(Palette palette, const PaletteRule& rule);
    void ShowPaletteChoice(bool show, Palette palette);
    void CompileAvailableColors(Palette palette, const std::string& modifier);
    void MarkAvailableColor(const std::string& colorID);

    std::string ColorOfArea(const CustomMetadata_AreaColore& area) const;
    std::string ColorOfTemplateSlot(int slot, const std::string& defaultColor) const;
    std::vector<std::string> NamesOfShareColorGroup(const std::string& heroName) const;
    std::vector<std::shared_ptr<CustomMetadata_Hero>> HeroesMeta() const;
    void RequestCamera(CameraPositionEnum position) const;
    bool IsRestricted(const std::string& code) const { return specialPaletteModifiers.count(code) > 0; }

    engine::Ref<UI_Button> subtitle;
    engine::Ref<UI_Button> designinfoButton;
    engine::Ref<engine::Object> sectionColorButtonsContainer, groupColorPosition;
    engine::Ref<CustomConfiguratorUI_GroupColorButtonBehaviour> groupColorCollection;
    engine::Ref<engine::Object> paletteRow;
    engine::Ref<engine::DropDown> colorPaletteDropdown;
    engine::Ref<engine::InputField> searchInputField;
    engine::Ref<engine::Object> availableColorButtonContaier;
    std::shared_ptr<const engine::Template> targetSwatch, paletteSwatch;
    UI_FIELDS_WITH_BASE(CustomConfigurator_TabBase, subtitle, designinfoButton, sectionColorButtonsContainer,
                        groupColorPosition, groupColorCollection, paletteRow, colorPaletteDropdown, searchInputField,
                        availableColorButtonContaier, targetSwatch, paletteSwatch)

    Mode m_mode = Mode::Areas;
    std::vector<Swatch> currentCollectionColorButtons;
    std::vector<Swatch> availableColorButtons;
    Area selectedAreaColore;  // none: the whole category
    AreaColoreMetaCollection currentAreaCollection{Enums::AreaColoreCategory::NONE};
    Hero selectedHeroData;  // none: all heroes
    Heroes selectedHeroDataList;
    ShareColorHeroCollection shareColorHeroCollection;
    int selectedTemplateColorIndex = 0;
    Patch selectedPatch;
    bool selectedMainFontColor = true;
    Palette currentDisplayedColorPalette = Palette::OstrelColor;
    std::string m_shownModifier;  // of the colours on the screen
    // What was picked here, for areas and slots that the custom does not hold.
    std::map<std::string, std::string> tempSelectedAreaNameColorDictionary;
    std::map<int, std::string> tempSelectedTemplateColorDictionary;
    std::map<std::string, std::vector<std::string>> specialPaletteModifiers;  // palette code to its colours
};

}  // namespace ostrel
