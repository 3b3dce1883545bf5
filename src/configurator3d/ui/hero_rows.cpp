#include "configurator3d/ui/hero_rows.h"

#include "refdata/colors/color_manager.h"

namespace ostrel {

namespace {

void ShowColor(ColorButtonBehaviour& swatch, const std::string& colorID, std::function<void()> onClick) {
    swatch.Compile(ColorManager::Self()->GetCustomColorByID(colorID), ColorButtonBehaviour::kSameID,
                   [onClick = std::move(onClick)](ColorButtonBehaviour&) { onClick(); });
}

}  // namespace

// --- a group

void CustomConfiguratorUI_HeroExclusiveGroup::Compile(std::string groupName, const std::string& colorID,
                                                      std::function<void()> onClick) {
    heroGroupName->SetText(std::move(groupName));
    ShowColor(*groupColorImage, colorID, std::move(onClick));
}

void CustomConfiguratorUI_HeroExclusiveGroup::SetColorGroup(const std::string& colorID) {
    groupColorImage->SetUIColor(ColorManager::Self()->GetCustomColorByID(colorID));
}

// --- one hero

void CustomConfiguratorUI_HeroSingle::Compile(std::string name, const std::string& colorID,
                                              std::function<void()> onClick) {
    heroToggle->GetObject().SetActive(false);
    heroName->SetText(std::move(name));
    ShowColor(*colorImage, colorID, std::move(onClick));
}

void CustomConfiguratorUI_HeroSingle::Compile(std::string name, const std::string& colorID,
                                              std::function<void()> onClick, bool isOn, HeroToggled onToggled) {
    Compile(std::move(name), colorID, std::move(onClick));
    heroToggle->GetObject().SetActive(true);
    heroToggle->SetOnWithoutNotify(isOn);
    heroToggle->onChanged.RemoveAll();
    heroToggle->onChanged.Add(this, [this, onToggled = std::move(onToggled)](bool on) {
        onToggled(on);
        ShowOn(on);
    });
    ShowOn(isOn);
}

void CustomConfiguratorUI_HeroSingle::ShowOn(bool on) {
    colorImage->Interactable(on);
    heroName->SetTextColor(on ? activeColor : inactiveColor);
}

void CustomConfiguratorUI_HeroSingle::UpdateHero(const std::string& colorID) {
    colorImage->SetUIColor(ColorManager::Self()->GetCustomColorByID(colorID));
}

// --- one of a group

void CustomConfiguratorUI_HeroWithToggle::Compile(const std::string& name, bool isOn, HeroToggled onToggled) {
    const auto showOn = [this](bool on) { exclusiveHeroName->SetTextColor(on ? enabledTextColor : disabledTextColor); };
    exclusiveHeroName->SetText(name);
    showOn(isOn);
    heroExlusiveToggle->SetOnWithoutNotify(isOn);
    heroExlusiveToggle->onChanged.Add(this, [showOn, onToggled = std::move(onToggled)](bool on) {
        showOn(on);
        onToggled(on);
    });
}

}  // namespace ostrel
