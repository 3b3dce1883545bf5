#include "configurator3d/ui/hero_section.h"

#include <algorithm>

#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel {

namespace {

std::shared_ptr<HeroData> FindHero(const std::vector<std::shared_ptr<HeroData>>& heroes, const std::string& name) {
    const auto found = std::ranges::find(heroes, name, &HeroData::GetHeroName);
    return found == heroes.end() ? nullptr : *found;
}

// By group, in the order in which groups first occur.
std::vector<HeroMetas> GroupsOf(const HeroMetas& heroes, const std::function<bool(const CustomMetadata_Hero&)>& test) {
    std::vector<HeroMetas> groups;
    for (const auto& hero : heroes) {
        if (!test(*hero)) continue;
        const auto group =
            std::ranges::find_if(groups, [&](const HeroMetas& other) { return other.front()->Group == hero->Group; });
        if (group == groups.end())
            groups.push_back({hero});
        else
            group->push_back(hero);
    }
    return groups;
}

}  // namespace

HeroMetas ShownHeroMetas() {
    return Configurator().GetCurrentCustomMetadata()->GetHeroesMeta(Configurator().GetCurrentAppliedTemplateID());
}

// --- a row

void CustomConfiguratorUI_ProductTab_HeroEntry::InitializeHeroRelated(const Heroes& active, const HeroMetas& members) {
    heroData = active.empty() ? nullptr : active.front();
    heroGroupContainer->GetObject().SetActive(false);
    std::vector<std::string> names;
    for (const auto& member : members) names.push_back(member->GetCataloguedName());
    heroSingleContainer->Compile(engine::Join(names, ", "),
                                 heroData ? heroData->GetColor() : members.front()->DefaultColorID,
                                 [this] { OnClickCallbackAction(); });
}

void CustomConfiguratorUI_ProductTab_HeroEntry::InitializeHeroGroupExclusive(const Hero& hero,
                                                                             const HeroMetas& members) {
    heroData = hero;
    heroSingleContainer->GetObject().SetActive(false);
    for (const auto& member : members) {
        auto* row = engine::Instantiate(*heroWithToggle, heroToggleGroup->GetObject())
                        ->Get<CustomConfiguratorUI_HeroWithToggle>();
        const bool isOn = hero && member->Name == hero->GetHeroName();
        row->Compile(member->GetCataloguedName(), isOn,
                     [this, name = member->Name](bool on) { OnToggleValueChanged(name, on); });
    }
    heroGroupContainer->Compile(members.front()->GetHeroGroupCatalog(),
                                hero ? hero->GetColor() : members.back()->DefaultColorID,
                                [this] { OnClickCallbackAction(); });
    heroGroupContainer->ShowOn(hero != nullptr);
}

void CustomConfiguratorUI_ProductTab_HeroEntry::InitializeHeroOptional(const Hero& hero,
                                                                       const CustomMetadata_Hero& member) {
    heroData = hero;
    heroGroupContainer->GetObject().SetActive(false);
    const std::string color = hero ? hero->GetColor() : member.DefaultColorID;
    const auto onClick = [this] { OnClickCallbackAction(); };
    if (!member.Togglable) return heroSingleContainer->Compile(member.GetCataloguedName(), color, onClick);
    heroSingleContainer->Compile(member.GetCataloguedName(), color, onClick, hero != nullptr,
                                 [this, name = member.Name](bool on) { OnToggleValueChanged(name, on); });
}

void CustomConfiguratorUI_ProductTab_HeroEntry::OnToggleValueChanged(const std::string& heroName, bool on) {
    Configurator().ShowHero(Configurator().GetCurrentVisualizedProductType(), heroName, on);
    heroData = FindHero(Configurator().GetAllHeroData(), heroName);
    heroGroupContainer->ShowOn(on);
    if (!heroData) return;
    heroGroupContainer->SetColorGroup(heroData->GetColor());
    heroSingleContainer->UpdateHero(heroData->GetColor());
}

void CustomConfiguratorUI_ProductTab_HeroEntry::OnClickCallbackAction() {
    const Heroes heroes = Configurator().GetAllHeroData();
    if (!heroes.empty()) CustomConfiguratorUIManager::Self()->OnHeroColorEditColorButtonPressed.Raise(heroes, heroData);
}

// --- the section

void CustomConfiguratorUI_ProductTab_HeroSection::Compile() {
    sectionTitleText->SetText(TextOf("CUSTOM_COLOR_TAB_HERO"));
    SetState(STATE::COLLAPSED);
}

void CustomConfiguratorUI_ProductTab_HeroSection::CompileCompressed() {
    const auto heroes = Configurator().GetAllHeroData();
    if (heroes.empty()) return;
    const std::string common = heroes.front()->GetColor();
    const bool differentColors =
        std::ranges::any_of(heroes, [&](const auto& hero) { return hero->GetColor() != common; });
    const auto request = [heroes](const std::shared_ptr<HeroData>& hero) {
        CustomConfiguratorUIManager::Self()->OnHeroColorEditColorButtonPressed.Raise(heroes, hero);
    };
    AddEntry<CollapsedColorEntry>().CompileColorGroupType(common, differentColors, [request] { request({}); });
    if (!differentColors) return;
    for (const auto& hero : heroes)
        AddEntry<CollapsedColorEntry>().CompileDefaultColorType(hero->GetColor(), [request, hero] { request(hero); });
}

void CustomConfiguratorUI_ProductTab_HeroSection::CompileExpanded() {
    using Entry = CustomConfiguratorUI_ProductTab_HeroEntry;
    const auto heroes = Configurator().GetAllHeroData();
    HeroMetas rest = ShownHeroMetas();
    const auto takeGroups = [&](const auto& test, const auto& add) {
        const auto groups = GroupsOf(rest, test);
        for (const HeroMetas& members : groups)
            if (members.size() > 1) add(members);
        std::erase_if(rest, [&](const auto& hero) { return test(*hero); });
    };
    takeGroups([](const CustomMetadata_Hero& hero) { return hero.ShareColors; },
               [&](const HeroMetas& members) {
                   Entry::Heroes active;
                   for (const auto& hero : heroes)
                       if (std::ranges::count(members, hero->GetHeroName(), &CustomMetadata_Hero::Name))
                           active.push_back(hero);
                   AddEntry<Entry>().InitializeHeroRelated(active, members);
               });
    takeGroups([](const CustomMetadata_Hero& hero) { return hero.Togglable && hero.Exclusive; },
               [&](const HeroMetas& members) {
                   Entry::Hero active;  // the last one
                   for (const auto& member : members)
                       if (auto hero = FindHero(heroes, member->Name)) active = hero;
                   AddEntry<Entry>().InitializeHeroGroupExclusive(active, members);
               });
    for (const auto& member : rest) {
        const auto hero = FindHero(heroes, member->Name);
        if (hero || member->Togglable) AddEntry<Entry>().InitializeHeroOptional(hero, *member);
    }
}

}  // namespace ostrel
