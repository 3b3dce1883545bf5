// The order data of a design, made ready for print. The design's own records stay as they are.
#include "configurator3d/core/logo_manager.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "export/payload/conversion.h"
#include "foundation/text_catalog.h"
#include "refdata/colors/color_manager.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "savedata/custom/patch_extras.h"
#include "savedata/custom/savedata_custom.h"

namespace ostrel {
namespace {

using Palette = Enums::PatchColorPalette;

bool IsNameOrNumber(Enums::PatchTypeEnum type) {
    return type == Enums::PatchTypeEnum::text || type == Enums::PatchTypeEnum::numbers;
}

// That of the font, then that of the outline.
std::vector<CFColorScrollerData> LetteringColors(const CustomPatchInfo& patch) {
    const bool isPantone = patch.ColorPalette == Palette::PantoneC;
    if (!isPantone && patch.ColorPalette != Palette::OstrelColor) {
        engine::LogError("Color Palette not supported");
        return {};
    }
    if (isPantone) engine::LogError("Pantone C font colors should not be possible for Text/Number - CONTINUE");
    std::vector<CFColorScrollerData> colors;
    const auto add = [&](const std::string& id) {
        const ColorManager& all = *ColorManager::Self();
        if (const ColorData* color =
                isPantone ? all.GetPantoneCFColorByID(id) : all.GetOstrelCFColorByID(engine::Replace(id, "*", "")))
            colors.emplace_back(*color);
    };
    add(patch.FontColorID);
    if (!patch.HasOutline) return colors;
    if (colors.empty())
        engine::LogError("ERROR : Adding font outline color but font color was not found");
    else if (patch.OutlineColor.empty())
        engine::LogError("Font outline color is is empty string but area has outline");
    else
        add(patch.OutlineColor);
    return colors;
}

std::shared_ptr<CustomPatchInfo> DisplayCopy(const CustomPatchInfo& source, const SavedataCustom& custom,
                                             CustomProductType type, const CustomMetadata& product) {
    const auto area = Required(product.GetAreaPatchMeta(source.AreaName), "patch area", source.AreaName);
    auto copy = std::make_shared<CustomPatchInfo>();
    copy->AreaName = source.AreaName;
    copy->LogoPositionEnum = area->ConvertCameraPositionInPatchPosition();
    copy->AreaDisplayName = TextOf("AREAPATCHNAME_" + engine::ToUpper(source.AreaName)) + " - " +
                            TextOf("AREAPATCHPOSITION_" + engine::MemberName(copy->LogoPositionEnum));
    copy->ProductType = type;
    copy->LogoType = source.LogoType;
    copy->LogoFileName = source.LogoFileName;
    copy->LogoWidth = source.GetLogoWidthCM();
    copy->LogoHeight = source.GetLogoHeightCM();
    copy->ColorPalette = source.ColorPalette;
    copy->FontID = source.FontID;
    copy->HasOutline = source.HasOutline;
    copy->OutlineColor = source.OutlineColor;
    copy->PatchNotes = source.PatchNotes;
    if (source.HasOutline && IsNameOrNumber(area->PatchType) && custom.GetProductVersioningData(type))
        copy->OutlineThicknessMM = LogoManager::GetFontOutlineThicknessMM(product, *area);
    if (IsNameOrNumber(source.LogoType) && type != CustomProductType::SOCKS) copy->Colors = LetteringColors(source);
    return copy;
}

void CompleteLettering(const CustomPatchInfo& source, CustomPatchInfo& copy) {
    copy.FontColorID = source.FontColorID;
    if (source.TextPatchType != Enums::PatchTextTypeEnum::Name &&
        source.TextPatchType != Enums::PatchTextTypeEnum::Numbers)
        return;
    copy.TextPatchType = source.TextPatchType;
    copy.LogoType = Enums::PatchTextToType(source.TextPatchType);
}

void CompleteLogo(const CustomPatchInfo& source, CustomPatchInfo& copy) {
    copy.SetLogoWidthCM(source.GetLogoWidthCM());
    copy.SetLogoHeightCM(source.GetLogoHeightCM());
    copy.VectorFileName = source.VectorFileName;
    copy.OriginalVectorFileName = source.TryGetOriginalVectorFilename();
    copy.Colors = source.Colors;
    for (CFColorScrollerData& color : copy.Colors) color.IsOstrelColor = true;
}

bool IsLogoOf(const SavedataCustom& custom, const std::string& fileName) {
    const auto names = custom.GetAssignedLogoFilenames();
    if (std::ranges::count(names, SavedataCustom::RemoveDateFromFilename(fileName),
                           SavedataCustom::RemoveDateFromFilename))
        return true;
    engine::Log("<color=red>HANDLED ERROR:</color> Exists CustomPatchInfo for file: \"" + fileName +
                "\" but this filename is not assigned to this custom. Skip data insertion into PDF");
    return false;
}

// "09" becomes "Black (09)". A logo can have colours of both palettes.
void NameBrandColor(CFColorScrollerData& color) {
    if (ColorManager::Self()->IsPantoneCFColor(color.pantoneID)) return;
    std::string key = color.pantoneID;
    if (!engine::ParseInt(key))
        std::erase_if(key, [](char c) { return c < '0' || c > '9'; });
    else if (color.isBrillant)
        key += "*";
    if (const auto* row = DatabaseDictionariesHelper::ColorsDictionary().Find(key))
        color.pantoneID = row->ColorName() + " (" + key + ")";
}

}  // namespace

CustomFlowInfo CopyOrderDataForPrint(SavedataCustom& custom, const DescriptionsByType& descriptions) {
    CustomFlowInfo result;
    for (const auto& source : custom.GetCustomFlowInfo()->GetAllProductInfos()) {
        const CustomProductType type = source->ProductType;
        const auto product = std::make_shared<CustomProductInfo>(type, source->CartamodelloSizeMM);
        product->ProductQuantity = source->ProductQuantity;
        product->SleeveType = source->SleeveType;
        product->SocksType = source->SocksType;
        for (const auto& patch : source->LogoInfos) {
            Required(custom.IsOldVersion() || descriptions.contains(type), "product", engine::MemberName(type));
            const auto copy =
                custom.IsOldVersion() ? patch->Clone() : DisplayCopy(*patch, custom, type, *descriptions.at(type));
            if (IsNameOrNumber(copy->LogoType))
                CompleteLettering(*patch, *copy);
            else if (IsLogoOf(custom, copy->LogoFileName))
                CompleteLogo(*patch, *copy);
            else
                continue;
            std::ranges::for_each(copy->Colors, NameBrandColor);
            product->AddLogoInfo(copy);
        }
        const auto ordered = source->Clone();
        FollowPatchesInExtras(
            *ordered, DatabaseDictionariesHelper::CustomFlowExtraInfoDictionary().Find(custom.GetProductID(type)));
        product->ExtraInfo = ordered->ExtraInfo;
        result.AddProductInfo(product);
    }
    return result;
}

}  // namespace ostrel
