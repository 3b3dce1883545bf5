#include "savedata/custom/custom_values.h"

#include <algorithm>

#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"

namespace ostrel {

std::string HeroData::GetHeroNameWithoutHERO_TemplateID() const {
    return engine::ToLower(m_heroName.substr(m_heroName.rfind('_') + 1));  // + 1 turns "not found" into 0
}

std::string HeroData::GetNameCatalogKey() const {
    return "HERONAME_" + engine::ToUpper(GetHeroNameWithoutHERO_TemplateID());
}

std::string HeroData::GetCataloguedName() const {
    return TextOf(GetNameCatalogKey());
}

std::string AreaColore::GetNameCatalogKey() const {
    const std::string name = engine::Replace(engine::ToLower(m_areaName), "_nonconfigurabile", "");
    return "AREACOLORENAME_" + engine::ToUpper(name);
}

std::string AreaColore::GetCataloguedName() const {
    return TextOf(GetNameCatalogKey());
}

void AreeColore::Add(std::shared_ptr<AreaColore> areaColore) {
    if (std::ranges::count(m_areeColore, areaColore) == 0) m_areeColore.push_back(std::move(areaColore));
}

std::shared_ptr<AreaColore> AreeColore::GetAreaColoreByAreaName(const std::string& areaName) const {
    for (const auto& area : m_areeColore)
        if (area->GetAreaName() == areaName) return area;
    return nullptr;
}

bool AreeColore::ContainsAreaColoreName(const std::string& areaName) const {
    return GetAreaColoreByAreaName(areaName) != nullptr;
}

}  // namespace ostrel
