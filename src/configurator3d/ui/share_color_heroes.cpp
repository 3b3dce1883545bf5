#include "configurator3d/ui/share_color_heroes.h"

#include <algorithm>

namespace ostrel {

bool ShareColorGroupHeroInfo::Contains(const std::string& name) const {
    return std::ranges::count(heroes, name) > 0;
}

void ShareColorHeroCollection::AddShareColorHero(const std::string& name, CustomMetadata_Hero::HeroGroup group) {
    auto found = std::ranges::find(shareColorHeroes, group, &ShareColorGroupHeroInfo::GetGroupID);
    if (found == shareColorHeroes.end()) found = shareColorHeroes.emplace(found, group);
    if (!found->Contains(name)) found->AddHeroToGroup(name);
}

const ShareColorGroupHeroInfo* ShareColorHeroCollection::Find(const std::string& name) const {
    const auto found = std::ranges::find_if(shareColorHeroes, [&](const auto& group) { return group.Contains(name); });
    return found == shareColorHeroes.end() ? nullptr : &*found;
}

const std::vector<std::string>* ShareColorHeroCollection::GetAllRelatedShareColorHeroNamesByHeroName(
    const std::string& name) const {
    const auto* group = Find(name);
    return group ? &group->GetHeroes() : nullptr;
}

bool ShareColorHeroCollection::IsShareColorHeroAlreadyDisplayed(const std::string& name) const {
    const auto* group = Find(name);
    return group && group->GetHeroDisplayed();
}

void ShareColorHeroCollection::SetShareColorHeroDisplayedByHeroName(const std::string& name, bool displayed) {
    const auto found = std::ranges::find_if(shareColorHeroes, [&](const auto& group) { return group.Contains(name); });
    if (found != shareColorHeroes.end()) found->SetHeroDisplayed(displayed);
}

}  // namespace ostrel
