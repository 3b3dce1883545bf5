// The products of a design in words. Old designs are described by the reference tables, current ones by the catalog.
#include "customflow/rules/open_design.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "export/payload/conversion.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"
#include "refdata/colors/color_manager.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/custom/custom_descriptions.h"
#include "savedata/custom/savedata_custom.h"

namespace ostrel {
namespace {

using Tables = DatabaseDictionariesHelper;
using Lines = std::vector<std::string>;

// The brand withdraws colours; designs keep them.
std::string NameAndID(const std::string& colorID) {
    const std::string name = ColorManager::Self()->GetOstrelCFColorAndNameByColorID(colorID).second;
    return (name.empty() ? "" : name + " ") + "(" + colorID + ")";
}

// The brand's colours have numbers, and a name in the table; others go by their ID alone.
std::string ColorLine(const std::string& label, const std::string& colorID) {
    const bool isOfBrand = engine::ParseInt(engine::Replace(colorID, "*", "")).has_value();
    return (label.empty() ? "" : label + ": ") + (isOfBrand ? NameAndID(colorID) : colorID);
}

Lines OldColorLines(const Lines& colorIDs, const Lines& labelKeys) {
    Lines lines;
    for (size_t i = 0; i < colorIDs.size(); ++i)
        lines.push_back(
            ColorLine(i < labelKeys.size() ? CatalogManager::GetValueByKeyONLINE(labelKeys[i]) : "", colorIDs[i]));
    return lines;
}

void DescribeTemplate(SavedataCustom& custom, CustomProductType type, PDFProduct& product) {
    product.hasTemplate = type != CustomProductType::SHORTS && custom.HasTemplate(type);
    if (!product.hasTemplate) return;
    product.TemplateID = custom.GetTemplateID(type);
    const Lines& colorIDs = custom.GetTemplateColorIDs(type);
    for (size_t i = 0; i < colorIDs.size(); ++i)
        if (!colorIDs[i].empty())
            product.TemplateColors.push_back(ColorLine("Template " + std::to_string(i), colorIDs[i]));
    if (type != CustomProductType::SOCKS) return;
    const auto* row = Tables::TemplatesDictionary().Find(product.TemplateID);
    product.TemplateNAME = row ? row->TemplateText : product.TemplateID;
    if (!row)
        engine::LogError(engine::Format("Key [{0}] not found in TemplateDictionary ({1} entries)", product.TemplateID,
                                        Tables::TemplatesDictionary().Rows().size()));
}

void DescribeOldProduct(const SavedataCustom& custom, CustomProductType type, PDFProduct& product) {
    const auto& row = *Required(Tables::ProductsDictionary().Find(product.ProductID), "product", product.ProductID);
    product.ProductNAME = row.NameText;
    product.SportName = row.SportID;
    product.Gender = row.Gender;
    const bool isShirt = type == CustomProductType::SHIRT, isShorts = type == CustomProductType::SHORTS;
    product.BodyColors = OldColorLines(isShirt    ? custom.ShirtBodyColors
                                       : isShorts ? custom.ShortsBodyColors
                                                  : custom.SocksBodyColors,
                                       row.BodyNames);
    product.HeroColors = OldColorLines(isShirt    ? custom.ShirtHeroColors
                                       : isShorts ? custom.ShortsHeroColors
                                                  : custom.SocksHeroColors,
                                       row.HeroNames);
    if (!isShirt) return;
    product.NeckColors = OldColorLines(custom.ShirtNeckColors, row.NeckNames);
    if (product.hasTemplate)
        product.TemplateNAME =
            Required(Tables::TemplatesDictionary().Find(product.TemplateID), "template", product.TemplateID)
                ->TemplateText;
}

// With all parts that were coloured, whatever the catalogue has made of the product since.
void DescribeCurrentProduct(const SavedataCustom& custom, CustomProductType type, const CustomMetadata& madeWith,
                            PDFProduct& product) {
    const CustomMetadataPtr live =
        Required(CustomMetadataManager::Self()->GetCustomLiveMetadata(product.ProductID), "product", product.ProductID);
    product.ProductNAME = live->productDisplayName;
    product.SportName = madeWith.sportID;
    product.Gender = madeWith.productGender;
    const auto areas = custom.GetAllAreaColore(type);
    for (const auto& area : areas->GetAreeColore()) {
        const auto description = madeWith.GetAreaColoreMeta(area->GetAreaName());
        if (!description || !description->IsConfigurable) continue;
        product.BodyColors.push_back(area->GetCataloguedName() + ": (" + area->GetColorID() + ")");
        product.BodyColorsGroup.push_back(TextOf("AREACOLORESECTION_" + engine::MemberName(description->Category)));
        product.BodyAreaNames.push_back(area->GetAreaName());
    }
    for (const auto& hero : custom.GetAllHeroesData(type))
        product.HeroColors.push_back(hero->GetCataloguedName() + ": (" + hero->GetColor() + ")");
    if (type == CustomProductType::SHIRT) product.TemplateNAME = custom.ShirtTemplateID;
}

// Of an old shirt that the table has lost, only the header and the pictures are left.
bool IsLostOldShirt(const SavedataCustom& custom, CustomProductType type) {
    return custom.IsOldVersion() && type == CustomProductType::SHIRT &&
           !Tables::ProductsDictionary().Contains(custom.ShirtProductID);
}

// Lists that are too short end the conversion.
std::vector<NumberAndTextLogoInfo> DescribeOldLettering(const SavedataCustom& custom, CustomProductType type) {
    constexpr const char* kFontWithoutOutline = "5";
    const bool isShirt = type == CustomProductType::SHIRT;
    const auto& hasTexts = isShirt ? custom.shirtHasTexts : custom.shortsHasTexts;
    const auto& kinds = isShirt ? custom.shirtLastEditedTypes : custom.shortsLastEditedTypes;
    const auto& fonts = isShirt ? custom.shirtFontIds : custom.shortsFontIds;
    const auto& colors = isShirt ? custom.shirtTextColorIds : custom.shortsTextColorIds;
    const auto& hasOutlines = isShirt ? custom.shirtTextOutlineEnabled : custom.shortsTextOutlineEnabled;
    const auto& outlines = isShirt ? custom.shirtTextOutlineColorIds : custom.shortsTextOutlineColorIds;
    std::vector<NumberAndTextLogoInfo> infos;
    for (size_t i = 0; i < hasTexts.size(); ++i) {
        if (!hasTexts[i] || kinds.at(i) == Enums::PatchTypeEnum::NONE || kinds[i] == Enums::PatchTypeEnum::logo)
            continue;
        NumberAndTextLogoInfo& info = infos.emplace_back();
        info.CustomProductType = type;
        info.LogoType = kinds[i];
        info.TextFontName = Tables::FontName(fonts.at(i));
        Required(!info.TextFontName.empty(), "font", fonts[i]);
        info.TextFontColor = GetAreaColorNameByType(kinds[i], false) + ": " + NameAndID(colors.at(i));
        info.HasTextOutline = fonts[i] != kFontWithoutOutline && hasOutlines.at(i);
        if (info.HasTextOutline)
            info.OutlineTextColor = GetAreaColorNameByType(kinds[i], true) + ": " + NameAndID(outlines.at(i));
    }
    return infos;
}

}  // namespace

PDFProduct DescribeProduct(SavedataCustom& custom, CustomProductType type, const CustomMetadata* madeWith) {
    PDFProduct product;
    product.isPresent = true;
    product.ProductID = custom.GetProductID(type);
    if (custom.GetCustomFlowInfo()->GetProductInfo(type) && IsOpenDesign(custom, type, madeWith))
        product.DesignInfo = OpenDesignInfo::OpenDesign;
    DescribeTemplate(custom, type, product);
    if (IsLostOldShirt(custom, type)) return product;

    madeWith ? DescribeCurrentProduct(custom, type, *madeWith, product) : DescribeOldProduct(custom, type, product);
    const auto keys = CustomDescriptions::GetProductTechnicalInfoTextData(custom, type);
    const auto textOf = [](const std::string& key) {
        return key.empty() ? key : CatalogManager::GetValueByKeyONLINE(key);
    };
    product.Fitting = textOf(keys.GetFittingText());
    product.Material = textOf(keys.GetMaterialText());
    product.Fabric = textOf(keys.GetFabricText());
    product.Neck = textOf(keys.GetNeckText());
    product.Sizes = textOf(keys.GetSizeText());
    return product;
}

std::vector<NumberAndTextLogoInfo> DescribeLettering(const SavedataCustom& custom, CustomProductType type) {
    if (type == CustomProductType::SOCKS || IsLostOldShirt(custom, type)) return {};
    if (custom.IsOldVersion()) return DescribeOldLettering(custom, type);
    const char* form = type == CustomProductType::SHIRT ? "{0}: ({1})" : "{0}: {1}";
    std::vector<NumberAndTextLogoInfo> infos;
    for (const auto& patch : custom.GetAllPatchTexts(type)) {
        const Enums::PatchTypeEnum kind = Enums::PatchTextToType(patch->TextPatchType);
        const auto line = [&](bool outline, const std::string& colorID) {
            return engine::Format(form, GetAreaColorNameByType(kind, outline), colorID);
        };
        infos.push_back({type, kind, patch->FontID, patch->GetFontName(), line(false, patch->FontColorID),
                         patch->HasOutline, patch->HasOutline ? line(true, patch->OutlineColor) : ""});
    }
    return infos;
}

}  // namespace ostrel
