#include "refdata/products3d/custom_metadata.h"

#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"
#include "refdata/tables/catalogue_tables.h"

JSON_INSTANTIATE(ostrel::CustomMetadata)

namespace ostrel {

namespace {

template <class Part>
std::shared_ptr<Part> FindPart(const std::vector<std::shared_ptr<Part>>& parts, std::string Part::* key,
                               const std::string& wanted) {
    for (const auto& part : parts)
        if ((*part).*key == wanted) return part;
    return nullptr;
}

// Heroes by group, in the order in which the groups come up.
using HeroGroups = std::vector<std::pair<CustomMetadata_Hero::HeroGroup, std::vector<CustomMetadata::HeroMeta>>>;

void AddHeroes(HeroGroups& groups, const std::vector<CustomMetadata::HeroMeta>& heroes) {
    for (const auto& hero : heroes) {
        auto group =
            std::find_if(groups.begin(), groups.end(), [&](const auto& known) { return known.first == hero->Group; });
        if (group == groups.end()) group = groups.insert(groups.end(), {hero->Group, {}});
        group->second.push_back(hero);
    }
}

}  // namespace

std::string CustomMetadata_AreaColore::GetCataloguedName() const {
    const std::string name = engine::Replace(engine::ToLower(Name), "_nonconfigurabile", "");
    return TextOf(engine::ToUpper("AREACOLORENAME_" + name));
}

std::string CustomMetadata_Hero::GetHeroNameWithoutHERO_TemplateID() const {
    return engine::ToLower(engine::Split(Name, "_").back());
}

std::string CustomMetadata_Hero::GetCataloguedName() const {
    return TextOf("HERONAME_" + engine::ToUpper(GetHeroNameWithoutHERO_TemplateID()));
}

std::string CustomMetadata_Hero::GetHeroGroupCatalog() const {
    return TextOf("HERO_" + engine::MemberName(Group) + "_GROUP");
}

CustomLogoPosition CustomMetadata_AreaPatch::ConvertCameraPositionInPatchPosition() const {
    using Place = CameraPositionEnum;
    switch (Camera) {
        case Place::SHIRT_BACK_SHORT:
        case Place::SHIRT_BACK_LONG:
        case Place::SHIRT_RIGHT_BACK_SHOULDER:
        case Place::SHIRT_LEFT_BACK_SHOULDER:
        case Place::SHIRT_BACK_NECK:
        case Place::SHORTS_BACK_SHORT:
        case Place::SHORTS_BACK_LONG:
        case Place::SHORTS_BACK_BOTTOM_LONG:
        case Place::SOCKS_BACK:
            return CustomLogoPosition::BACK;
        case Place::SHIRT_RIGHT_SIDE_SHORT:
        case Place::SHIRT_RIGHT_SIDE_LONG:
        case Place::SHIRT_RIGHT_ARMPIT:
        case Place::SHORTS_RIGHT_SIDE_SHORT:
        case Place::SHORTS_RIGHT_SIDE_LONG:
        case Place::SOCKS_RIGHT_SIDE:
            return CustomLogoPosition::RIGHT;
        case Place::SHIRT_LEFT_SIDE_SHORT:
        case Place::SHIRT_LEFT_SIDE_LONG:
        case Place::SHIRT_LEFT_ARMPIT:
        case Place::SHORTS_LEFT_SIDE_SHORT:
        case Place::SHORTS_LEFT_SIDE_LONG:
        case Place::SOCKS_LEFT_SIDE:
            return CustomLogoPosition::LEFT;
        default:
            return CustomLogoPosition::FRONT;
    }
}

CustomMetadata::AreaColoreMeta CustomMetadata::GetAreaColoreMeta(const std::string& areaName) const {
    return FindPart(AreeColore, &CustomMetadata_AreaColore::Name, areaName);
}

CustomMetadata::TemplateMeta CustomMetadata::GetTemplateMeta(const std::string& templateID) const {
    return FindPart(Templates, &CustomMetadata_Template::ID, templateID);
}

CustomMetadata::AreaPatchMeta CustomMetadata::GetAreaPatchMeta(const std::string& areaName) const {
    return FindPart(AreePatch, &CustomMetadata_AreaPatch::Name, areaName);
}

std::vector<CustomMetadata::AreaPatchMeta> CustomMetadata::GetAllAreePatch(Enums::PatchTypeEnum type) const {
    std::vector<AreaPatchMeta> areas;
    for (const auto& area : AreePatch)
        if (area->PatchType == type) areas.push_back(area);
    return areas;
}

CustomMetadata::HeroMeta CustomMetadata::GetHeroMetadata(const std::string& heroName) const {
    if (auto hero = FindPart(GetAllHeroesMeta(), &CustomMetadata_Hero::Name, heroName)) return hero;
    engine::LogError("Hero \"" + heroName + "\" not found in " + productID + " META");
    return nullptr;
}

std::vector<CustomMetadata::HeroMeta> CustomMetadata::GetHeroesMeta(const std::string& templateID) const {
    if (templateID == defaultTemplateID) return DefaultHeroesData;
    HeroGroups groups, overrides;
    AddHeroes(groups, DefaultHeroesData);
    for (const auto& design : Templates)
        if (design->ID == templateID) AddHeroes(overrides, design->HeroOverrides);
    for (auto& own : overrides) {
        const auto replaced =
            std::find_if(groups.begin(), groups.end(), [&](const auto& group) { return group.first == own.first; });
        if (replaced == groups.end()) {
            groups.push_back(std::move(own));
        } else {
            replaced->second = std::move(own.second);
        }
    }
    std::vector<HeroMeta> heroes;
    for (const auto& [group, members] : groups) heroes.insert(heroes.end(), members.begin(), members.end());
    return heroes;
}

std::vector<CustomMetadata::HeroMeta> CustomMetadata::GetAllHeroesMeta() const {
    std::vector<HeroMeta> heroes = DefaultHeroesData;
    for (const auto& design : Templates)
        heroes.insert(heroes.end(), design->HeroOverrides.begin(), design->HeroOverrides.end());
    return heroes;
}

CustomProductTechnicalInfoMetadata CustomMetadata::GetProductTechnicalInfoData() const {
    return {fitting, material, fabric, neck, size, productDisplayName};
}

std::string CustomMetadata::GetMD5() const {
    return engine::Md5Upper(engine::json::Write(*this));
}

void CustomMetadata::SetMeshMD5(const std::string& digest) {
    meshMD5 = digest;
    engine::Log(productID + " Mesh MD5 set to: " + digest);
}

void CustomMetadata::UpdateTemplatesFromTemplateDescriptor(const OstrelTemplateDescriptor& row) {
    if (const TemplateMeta design = GetTemplateMeta(row.ProductIDTemplateID))
        design->FrontBackWarning = row.hasFrontBackWarning;
}

}  // namespace ostrel
