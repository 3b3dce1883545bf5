#include "configurator2d/kit_product.h"

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/store_edit.h"
#include "refdata/colors/color_manager.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/kit/outdated_kit.h"

namespace ostrel {
namespace {

LayerStock::Font FontOfKits(int id) {
    constexpr int kFonts = 7;  // the later ones are for 3D designs only
    if (id < 0 || id >= kFonts) return {};
    const FontData& font = FontManager::Self()->GetFont(OstrelFontType(id));
    return {font.FontAsset(), font.OutlineAvailable()};
}

std::string ReadKitFile(const std::shared_ptr<SavedataKit>& kit, const std::string& name) {
    std::string file;
    GameplayManager::Self()->LoadKitImage(kit, name,
                                          [&](std::string bytes, const std::string&) { file = std::move(bytes); });
    return file;
}

}  // namespace

std::optional<engine::Colour> BrandColor(const std::string& number) {
    const OstrelColorDescriptor* color = DatabaseDictionariesHelper::ColorsDictionary().Find(number);
    return color ? std::optional(color->ToColour()) : std::nullopt;
}

FreeAreaRights KitProduct::Rights() const {
    auto* users = OstrelUserManager::Self();
    return {users && users->GetCurrentUserData()->FreeCustomizationAvailable, kit->FreeCustomizationLabEnabled()};
}

std::function<KitProduct::Logos()> KitProduct::ReadLogos() const {
    std::map<std::string, std::string> files;
    for (const auto& area : uniform->areas)
        if (area->logoType == Enums::PatchTypeEnum::logo && !area->logoFileName.empty())
            files.try_emplace(area->logoFileName, ReadKitFile(kit, area->logoFileName));
    return [files = std::move(files)] {
        Logos logos;
        for (const auto& [name, file] : files) logos[name] = DecodeLogoLayer(file);
        return logos;
    };
}

LayerStock KitProduct::Stock(Logos logos) const {
    const auto readLogo = [kit = kit, logos = std::move(logos)](const std::string& name) {
        const auto logo = logos.find(name);
        return logo == logos.end() ? DecodeLogoLayer(ReadKitFile(kit, name)) : logo->second;
    };
    return {readLogo, FontOfKits, BrandColor};
}

std::vector<AreaClass> KitProduct::BuildAreas(Logos logos) const {
    auto rows = IVariantDatabase::Find()->getAreasFromSKU(uniform->SKU);
    if (kit->WFStatus != WorkflowStatus::DEFAULT)  // it shows what was ordered, whatever its areas take today
        for (auto& row : rows)
            if (const auto area = uniform->GetAreaByName(row.AreaName); area && !area->IsEmpty())
                row.AreaType += LetterOf(area->logoType);
    return ostrel::BuildAreas(*uniform, rows, Rights(), Stock(std::move(logos)));
}

std::shared_ptr<SavedataUniform> KitProduct::Neighbour(int steps) const {
    const auto subkit =
        std::ranges::find_if(kit->SubKits, [&](const auto& each) { return each->ContainsUniformID(uniform->ID); });
    const auto& uniforms = (subkit == kit->SubKits.end() ? kit->defaultSubkit : *subkit)->uniforms;
    const int count = int(uniforms.size());
    if (count < 2) return nullptr;
    const auto place = std::ranges::find(uniforms, uniform->ID, &SavedataUniform::ID);
    if (place == uniforms.end()) return steps > 0 ? uniforms.front() : uniforms.back();
    return uniforms[((place - uniforms.begin() + steps) % count + count) % count];
}

// Its outline stays the usual one: nobody can choose another, and codes are made for one outline.
void KitProduct::ColourNewText(std::string& color) const {
    const auto cloth = BrandColor(uniform->C1);
    if (color.empty() && cloth && ColorManager::GetTextColor(*cloth) == engine::kWhite) color = "01";
}

std::string KitProduct::ShownName() const {
    return uniform->UserDefinedName.empty() ? OriginalName() : uniform->UserDefinedName;
}

// As in the catalogue, in the user's language. The long name is the Italian one; it stays when the product is gone.
std::string KitProduct::OriginalName() const {
    const auto variant = IVariantDatabase::Find()->getFullVariantWithSKU(uniform->SKU);
    return variant ? variant->GetLocalizedName() : uniform->LongSkuName;
}

void KitProduct::Store() const {
    if (!kit->isTempKit) StoreEdit(kit);
}

void KitProduct::StoreWithoutPictures() const {
    uniform->ScreenshotFrontFileName.clear();
    uniform->ScreenshotBackFileName.clear();
    Store();
}

void DuplicateProductScreenshots(const KitProduct& source, const KitProduct& destination) {
    for (const auto side : {&SavedataUniform::ScreenshotFrontFileName, &SavedataUniform::ScreenshotBackFileName}) {
        const std::string name = *source.uniform.*side;
        GameplayManager& saves = *GameplayManager::Self();
        if (!name.empty() && saves.FileExists(*source.kit, name) &&
            saves.CopyProductScreenshotToKit(source.kit, name, destination.kit, name))
            *destination.uniform.*side = name;
    }
}

void SaveLogosPermanentFileName(const std::shared_ptr<SavedataKit>& kit) {
    for (const auto& uniform : kit->GetAllUniforms())
        for (const auto& area : uniform->areas)
            if (!area->logoFileName.empty())
                GameplayManager::Self()->RemoveTempSubstringFromImageFileName(
                    kit, area->logoFileName, [area](const std::string& name) { area->logoFileName = name; });
}

}  // namespace ostrel
