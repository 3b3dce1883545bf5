#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "configurator3d/ui/color_sections.h"
#include "configurator3d/ui/hero_rows.h"

namespace ostrel {

using HeroMetas = std::vector<std::shared_ptr<CustomMetadata_Hero>>;

HeroMetas ShownHeroMetas();  // those in force with the template of the shown product

// A row of the opened section: heroes that share a colour, a group of exclusive ones, or a single one.
class CustomConfiguratorUI_ProductTab_HeroEntry : public engine::Component {
public:
    using Hero = std::shared_ptr<HeroData>;
    using Heroes = std::vector<Hero>;

    void InitializeHeroRelated(const Heroes& active, const HeroMetas& members);
    void InitializeHeroGroupExclusive(const Hero& hero, const HeroMetas& members);
    void InitializeHeroOptional(const Hero& hero, const CustomMetadata_Hero& member);

private:
    void OnToggleValueChanged(const std::string& heroName, bool on);
    void OnClickCallbackAction();

    UI_PARTS(CustomConfiguratorUI_HeroExclusiveGroup, heroGroupContainer);
    UI_PARTS(engine::ToggleGroup, heroToggleGroup);
    UI_PARTS(CustomConfiguratorUI_HeroSingle, heroSingleContainer);
    UI_PARTS(engine::Template, heroWithToggle);

    Hero heroData;  // whose colour a tap changes; none: that of all
};

// The heroes of the shown product.
class CustomConfiguratorUI_ProductTab_HeroSection : public CustomConfiguratorUI_ProductTab_ColorSectionBase {
public:
    void Compile();

protected:
    void CompileCompressed() override;
    void CompileExpanded() override;
};

}  // namespace ostrel
