/*
 * Reads and changes the named colours of a custom, which are stored as pairs of lists where the
 * same index means the same entry. GetColorCollection picks the pair for a product and position,
 * and the public methods then search the names and use the index they find for the colours. Bad
 * input is logged and leaves the lists unchanged; nothing is thrown here. Any new operation has to
 * change both lists at the same index, or later entries get the wrong colour.
 */
#include <algorithm>

#include "engine/core/log.h"
#include "savedata/custom/savedata_custom.h"
#include "savedata/custom/savedata_custom_fields.h"

// The colour areas and heroes of a custom. Every operation keeps names and colours side by side.
namespace ostrel {
namespace {

// Gives the first match, or -1 if the name is absent.
int IndexOf(const std::vector<std::string>& names, const std::string& name) {
    const auto found = std::ranges::find(names, name);
    return found == names.end() ? -1 : int(found - names.begin());
}

}  // namespace

// Returns pointers to members, not the lists themselves, so one table serves all customs and the
// caller applies it with this->*. It gives null, after logging, for a product without fields or a
// position other than Body and Hero; callers therefore test the result but need not log again.
const SavedataCustom::NamesAndColors* SavedataCustom::GetColorCollection(CustomProductType productType,
                                                                         ColorApplicationPosition applicationPosition) {
    const auto* fields = FieldsOf(productType);
    if (fields && applicationPosition == ColorApplicationPosition::Body) return &fields->areas;
    if (fields && applicationPosition == ColorApplicationPosition::Hero) return &fields->heroes;
    engine::Log("Error - collection is null");
    return nullptr;
}

void SavedataCustom::AddAreaColore(CustomProductType productType, const std::shared_ptr<AreaColore>& areaColore) {
    if (!areaColore || areaColore->GetAreaName().empty()) return engine::Log("areaColore can't be null or empty");
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Body);
    if (!lists) return;
    // Lookups stop at the first match, so a second entry of the same name could never be reached.
    if (IndexOf(this->*lists->names, areaColore->GetAreaName()) >= 0) return engine::Log("AreaColore already exists");
    (this->*lists->names).push_back(areaColore->GetAreaName());
    (this->*lists->colors).push_back(areaColore->GetColorID());
}

void SavedataCustom::RemoveAreaColore(CustomProductType productType, const std::shared_ptr<AreaColore>& areaColore) {
    if (!areaColore || areaColore->GetAreaName().empty()) return engine::Log("areaColore can't be null or empty");
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Body);
    // The message is only for an unknown name; a missing collection has already been logged.
    if (lists && !RemoveNamed(*lists, areaColore->GetAreaName())) engine::Log("AreaColore not exists");
}

// The result is a new object, and changing it does not change the custom; SetColorToAreaColore
// does that. An unknown area gives null without a message.
std::shared_ptr<AreaColore> SavedataCustom::GetAreaColore(CustomProductType productType,
                                                          const std::string& areaColoreName) const {
    if (areaColoreName.empty()) {
        engine::Log("areaColore can't be null or empty");
        return nullptr;
    }
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Body);
    const std::string* color = lists ? FindColor(*lists, areaColoreName) : nullptr;
    return color ? std::make_shared<AreaColore>(areaColoreName, *color) : nullptr;
}

std::shared_ptr<AreeColore> SavedataCustom::GetAllAreaColore(CustomProductType productType) const {
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Body);
    if (!lists) return nullptr;
    const auto& names = this->*lists->names;
    const auto& colors = this->*lists->colors;
    // Areas are given out completely or not at all: three names with two colours yield null.
    // GetAllHeroesData is more lenient and fills the gap with an empty colour.
    if (names.size() != colors.size()) {
        engine::Log("WARNING: missmatch collections length");
        return nullptr;
    }
    auto all = std::make_shared<AreeColore>();
    for (size_t i = 0; i < names.size(); ++i) all->Add(std::make_shared<AreaColore>(names[i], colors[i]));
    return all;
}

void SavedataCustom::SetColorToAreaColore(CustomProductType productType,
                                          const std::shared_ptr<AreaColore>& areaColore) {
    if (!areaColore || areaColore->GetAreaName().empty())
        return engine::Log("areaColoreName or color can't be null or empty");
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Body);
    if (!lists) return;
    // Points into the colour list, so the assignment below changes the custom itself. It is also
    // null for a name that has no colour at its index.
    std::string* color = FindColor(*lists, areaColore->GetAreaName());
    if (!color) return engine::Log("AreaColore does not exist");
    *color = areaColore->GetColorID();
}

void SavedataCustom::AddHero(CustomProductType productType, const std::shared_ptr<HeroData>& heroData) {
    if (!heroData) return engine::Log("Hero name can't be null or empty");
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Hero);
    if (!lists) return;
    if (IndexOf(this->*lists->names, heroData->GetHeroName()) >= 0) return engine::Log("Hero already exists");
    (this->*lists->names).push_back(heroData->GetHeroName());
    (this->*lists->colors).push_back(heroData->GetColor());
}

// Empty and unknown names are logged by GetHeroColor, and both give null here.
std::shared_ptr<HeroData> SavedataCustom::GetHeroData(CustomProductType productType,
                                                      const std::string& heroName) const {
    const auto color = GetHeroColor(productType, heroName);
    return color ? std::make_shared<HeroData>(heroName, *color) : nullptr;
}

std::vector<std::shared_ptr<HeroData>> SavedataCustom::GetAllHeroesData(CustomProductType productType) const {
    std::vector<std::shared_ptr<HeroData>> heroes;
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Hero);
    if (!lists) return heroes;
    const auto& names = this->*lists->names;
    const auto& colors = this->*lists->colors;
    for (size_t i = 0; i < names.size(); ++i)  // a damaged save may have fewer colours than names
        heroes.push_back(std::make_shared<HeroData>(names[i], i < colors.size() ? colors[i] : std::string()));
    return heroes;
}

// The optional separates a hero whose colour is an empty string from a hero that was not found.
std::optional<std::string> SavedataCustom::GetHeroColor(CustomProductType productType,
                                                        const std::string& heroName) const {
    if (heroName.empty()) {
        engine::Log("Hero name can't be null or empty");
        return std::nullopt;
    }
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Hero);
    if (!lists) return std::nullopt;
    if (const std::string* color = FindColor(*lists, heroName)) return *color;
    engine::Log("Hero does not exist");
    return std::nullopt;
}

void SavedataCustom::SetHeroColor(CustomProductType productType, const std::string& heroName,
                                  const std::string& color) {
    // An empty colour is refused, so this method cannot clear a hero's colour.
    if (heroName.empty() || color.empty()) return engine::Log("Hero name or color can't be null or empty");
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Hero);
    if (!lists) return;
    std::string* own = FindColor(*lists, heroName);
    if (!own) return engine::Log("Hero does not exist");
    *own = color;
}

void SavedataCustom::RemoveHero(CustomProductType productType, const std::string& heroName) {
    if (heroName.empty()) return engine::Log("Hero name or color can't be null or empty");
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Hero);
    if (lists && !RemoveNamed(*lists, heroName)) engine::Log("Hero does not exist");
}

// Renames in place, so the colour stays with the hero. With names "7", "10" and colours "red",
// "blue", replacing "10" by "9" gives "7", "9", and "blue" still belongs to the second.
void SavedataCustom::OverrideHeroID(CustomProductType productType, const std::string& previousID,
                                    const std::string& overrideID) {
    const auto* lists = GetColorCollection(productType, ColorApplicationPosition::Hero);
    if (!lists) return;
    auto& names = this->*lists->names;
    const int index = IndexOf(names, previousID);
    if (index < 0) return engine::LogError("Hero named " + previousID + " not found");
    names[index] = overrideID;
}

// Returns false if the name is not in the list, and leaves the message to the caller, who knows
// whether it was an area or a hero.
bool SavedataCustom::RemoveNamed(const NamesAndColors& lists, const std::string& name) {
    auto& names = this->*lists.names;
    auto& colors = this->*lists.colors;
    const int index = IndexOf(names, name);
    if (index < 0) return false;
    names.erase(names.begin() + index);
    // The colour list may be shorter. With names a, b, c and colours x, y, removing b also erases
    // y, while removing c erases only the name.
    if (index < int(colors.size())) colors.erase(colors.begin() + index);
    return true;
}

// Null means that the name is unknown or has no colour at its index. The pointer is valid only
// until the colour list grows or shrinks.
const std::string* SavedataCustom::FindColor(const NamesAndColors& lists, const std::string& name) const {
    const auto& colors = this->*lists.colors;
    const int index = IndexOf(this->*lists.names, name);
    return index >= 0 && index < int(colors.size()) ? &colors[index] : nullptr;
}

std::string* SavedataCustom::FindColor(const NamesAndColors& lists, const std::string& name) {
    // as_const selects the const overload; without it this method would call itself. Casting const
    // away is allowed because this object is not const here.
    return const_cast<std::string*>(std::as_const(*this).FindColor(lists, name));
}

}  // namespace ostrel
