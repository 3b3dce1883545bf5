#include "demo/content/catalog3d.h"

#include <stdexcept>

#include "demo/content/work.h"
#include "engine/core/files/digest.h"
#include "engine/core/records/json.h"

namespace ostrel::content {
namespace {

void Seal(Catalog3D& catalog) {
    catalog.catalogHash.clear();
    catalog.catalogHash = engine::Md5Upper(engine::json::Write(catalog));
}

CatalogEntry& Find(Catalog3D& catalog, const std::string& product) {
    for (CatalogEntry& entry : catalog.customProducts)
        if (entry.metadata->productID == product) return entry;
    throw std::runtime_error("the catalog has no " + product);
}

template <class List, class Field>
auto Find(List& list, Field field, const std::string& value) {
    auto found = std::ranges::find_if(list, [&](const auto& item) { return (*item).*field == value; });
    if (found == list.end()) throw std::runtime_error("earlier catalog: there is no " + value);
    return found;
}

// Hardly anything of this shirt has stayed as it was.
void MakeEarlierCut(CustomMetadata& shirt) {
    const auto area = [&](const char* name) { return *Find(shirt.AreeColore, &CustomMetadata_AreaColore::Name, name); };
    const auto hero = [&](const char* name) {
        return *Find(shirt.DefaultHeroesData, &CustomMetadata_Hero::Name, name);
    };
    const auto patch = [&](const char* name) { return *Find(shirt.AreePatch, &CustomMetadata_AreaPatch::Name, name); };
    shirt.meshMD5 = shirt.illustratorMD5 = engine::Md5Upper("first cut");
    shirt.screenshottype = ScreenshotType::SHIRTMEDIUM;

    area("Body")->TextileType = TextileType::RIB;
    area("Lunetta_NonConfigurabile")->IsConfigurable = true;
    area("Lunetta_NonConfigurabile")->ColorPaletteID = area("Body")->ColorPaletteID;
    area("Lunetta_NonConfigurabile")->DefaultColorID = "04";

    std::erase_if(shirt.Templates, [](const auto& design) { return design->ID != "CHEVRON"; });
    CustomMetadata_Template& chevron = *shirt.Templates.at(0);
    shirt.defaultTemplateID = chevron.ID;
    chevron.DefaultColors.resize(size_t(chevron.NumberOfColors = 1));
    chevron.textureMD5 = engine::Md5Upper("one chevron");

    hero("HERO_DEFAULT_bar")->DefaultActive = false;
    hero("HERO_DEFAULT_bar")->Name = "HERO_CHEVRON_bar";
    hero("HERO_DEFAULT_yoke")->Exclusive = hero("HERO_DEFAULT_wing")->Exclusive = false;
    hero("HERO_DEFAULT_cuff")->Position.y += 0.005f;

    patch("FrontHeart")->Position.y -= 0.005f;
    patch("FrontSponsor")->Size *= 1.1f;
    patch("FrontSponsor")->SizeMM *= 1.1f;
    patch("FrontNumber")->PatchType = Enums::PatchTypeEnum::logo;
    patch("BackName")->PatchAlignment = Enums::PatchAlignment::LEFT;
    patch("BackTagWRU")->Name = "BackTop";
}

}  // namespace

Catalog3D JoinCatalog(const Table& products, const std::filesystem::path& descriptions) {
    Catalog3D catalog;
    for (size_t row = 0; row < products.Rows(); ++row) {
        std::filesystem::path file = descriptions / (products.At(row, "ProductID") + ".json");
        std::string error;
        auto metadata = engine::json::ReadShared<CustomMetadata>(ReadText(file), &error);
        if (!metadata) throw std::runtime_error(file.string() + ": " + error);
        catalog.customProducts.push_back({metadata, products.At(row, "Status") == "Online" ? 0 : 1});
    }
    Seal(catalog);
    return catalog;
}

Catalog3D EarlierCatalog(const Catalog3D& current) {
    Catalog3D earlier = engine::json::Copy(current);
    CustomMetadata& aurora = *Find(earlier, "SH101").metadata;
    (*Find(aurora.AreeColore, &CustomMetadata_AreaColore::Name, "Collar"))->Name = "Neck";
    aurora.AreeColore.erase(Find(aurora.AreeColore, &CustomMetadata_AreaColore::Name, "Piping"));
    auto split = engine::json::CopyShared(**Find(aurora.Templates, &CustomMetadata_Template::ID, "STRIPE"));
    split->ID = "SPLIT";
    aurora.Templates.push_back(split);
    (*Find(aurora.AreePatch, &CustomMetadata_AreaPatch::Name, "BackName"))
        ->AvailableFonts.push_back(OstrelFontType::BARCA);
    MakeEarlierCut(*Find(earlier, "SH102").metadata);
    Find(earlier, "ST202").metadata->cartamodelloSizeMM *= 1.1f;
    Find(earlier, "SH199").status = 0;
    Seal(earlier);
    return earlier;
}

}  // namespace ostrel::content
