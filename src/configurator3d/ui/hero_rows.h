#pragma once
#include <functional>
#include <string>

#include "engine/core/fields.h"
#include "engine/ui/controls/toggle.h"
#include "foundation/widgets/ui_text.h"
#include "refdata/colors/color_button_behaviour.h"

namespace ostrel {

using HeroToggled = std::function<void(bool on)>;

// Heroes of which only one can be worn: their group and its colour.
class CustomConfiguratorUI_HeroExclusiveGroup : public engine::Component {
public:
    void Compile(std::string groupName, const std::string& colorID, std::function<void()> onClick);
    void SetColorGroup(const std::string& colorID);

private:
    engine::Ref<UI_Text> heroGroupName;
    engine::Ref<ColorButtonBehaviour> groupColorImage;
    UI_FIELDS(heroGroupName, groupColorImage)
};

// One hero, or several that share a colour. An optional one has a switch.
class CustomConfiguratorUI_HeroSingle : public engine::Component {
public:
    void Compile(std::string name, const std::string& colorID, std::function<void()> onClick);
    void Compile(std::string name, const std::string& colorID, std::function<void()> onClick, bool isOn,
                 HeroToggled onToggled);
    void UpdateHero(const std::string& colorID);

    engine::Colour activeColor, inactiveColor;  // of the name

private:
    void ShowOn(bool on);
    engine::Ref<UI_Text> heroName;
    engine::Ref<engine::Toggle> heroToggle;
    engine::Ref<ColorButtonBehaviour> colorImage;
    UI_FIELDS(heroName, heroToggle, colorImage, activeColor, inactiveColor)
};

// One of an exclusive group.
class CustomConfiguratorUI_HeroWithToggle : public engine::Component {
public:
    void Compile(const std::string& name, bool isOn, HeroToggled onToggled);
    engine::Toggle& GetToggle() const { return *heroExlusiveToggle; }

    engine::Colour enabledTextColor, disabledTextColor;

private:
    engine::Ref<UI_Text> exclusiveHeroName;
    engine::Ref<engine::Toggle> heroExlusiveToggle;
    UI_FIELDS(exclusiveHeroName, heroExlusiveToggle, enabledTextColor, disabledTextColor)
};

}  // namespace ostrel
