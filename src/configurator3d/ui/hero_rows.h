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
    void ShowOn(bool on) { groupColorImage->Interactable(on); }  // whether one of them is worn

private:
    UI_PARTS(UI_Text, heroGroupName);
    UI_PARTS(ColorButtonBehaviour, groupColorImage);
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
    UI_PARTS(UI_Text, heroName);
    UI_PARTS(engine::Toggle, heroToggle);
    UI_PARTS(ColorButtonBehaviour, colorImage);
    UI_FIELDS(activeColor, inactiveColor)
};

// One of an exclusive group.
class CustomConfiguratorUI_HeroWithToggle : public engine::Component {
public:
    void Compile(const std::string& name, bool isOn, HeroToggled onToggled);
    engine::Toggle& GetToggle() const { return *heroExlusiveToggle; }

    engine::Colour enabledTextColor, disabledTextColor;

private:
    UI_PARTS(UI_Text, exclusiveHeroName);
    UI_PARTS(engine::Toggle, heroExlusiveToggle);
    UI_FIELDS(enabledTextColor, disabledTextColor)
};

}  // namespace ostrel
