#pragma once
#include <string>
#include <vector>

#include "refdata/products3d/custom_metadata.h"

namespace ostrel {

// Heroes of one group that carry the same colour: one swatch stands for them.
class ShareColorGroupHeroInfo {
public:
    using HeroGroup = CustomMetadata_Hero::HeroGroup;
    explicit ShareColorGroupHeroInfo(HeroGroup group) : groupID(group) {}
    void AddHeroToGroup(const std::string& name) { heroes.push_back(name); }
    HeroGroup GetGroupID() const { return groupID; }
    const std::vector<std::string>& GetHeroes() const { return heroes; }
    bool Contains(const std::string& name) const;
    bool GetHeroDisplayed() const { return heroDisplayed; }
    void SetHeroDisplayed(bool displayed) { heroDisplayed = displayed; }

private:
    HeroGroup groupID;
    std::vector<std::string> heroes;
    bool heroDisplayed = false;
};

class ShareColorHeroCollection {
public:
    void AddShareColorHero(const std::string& name, CustomMetadata_Hero::HeroGroup group);
    bool ShareColorsHeroesInfoContainsHeroName(const std::string& name) const { return Find(name); }
    // Null when it shares with none.
    const std::vector<std::string>* GetAllRelatedShareColorHeroNamesByHeroName(const std::string& name) const;
    bool IsShareColorHeroAlreadyDisplayed(const std::string& name) const;
    void SetShareColorHeroDisplayedByHeroName(const std::string& name, bool displayed);

private:
    const ShareColorGroupHeroInfo* Find(const std::string& name) const;
    std::vector<ShareColorGroupHeroInfo> shareColorHeroes;
};

}  // namespace ostrel
