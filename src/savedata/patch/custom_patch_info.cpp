#include "savedata/patch/custom_patch_info.h"

#include <cmath>

#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "refdata/lookups.h"
#include "savedata/patch/patch_values.h"
#include "savedata/patch/suggested_colors.h"
#include "savedata/services.h"

namespace ostrel {
namespace {

float ToMillimetre(float cm) {
    return engine::RoundHalfAway(cm, 1);
}

}  // namespace

CustomPatchInfo::CustomPatchInfo() : ID(engine::NewGuid()) {}

CustomPatchInfo::CustomPatchInfo(const TextPatchInfo& text, CustomProductType productType) : CustomPatchInfo() {
    AreaName = text.GetAreaName();
    LogoType = text.GetLogoType();
    ProductType = productType;
    LogoWidth = text.GetLogoWidthCM();
    LogoHeight = text.GetLogoHeightCM();
    Position = glm::vec2(text.GetPosition());
    FontID = text.GetFontID();
    FontColorID = text.GetFontColorID();
    HasOutline = text.HasOutline();
    OutlineColor = text.GetOutlineColorID();
    OutlineThicknessMM = text.GetOutlineThicknessMM();
    TextPatchType = text.GetTextPatchType();
}

CustomPatchInfo::CustomPatchInfo(const LogoPatchInfo& logo, glm::vec2 sizeCM, CustomProductType productType)
    : CustomPatchInfo() {
    AreaName = logo.GetAreaName();
    LogoType = logo.GetLogoType();
    ProductType = productType;
    LogoFileName = logo.GetLogoFileName();
    VectorFileName = logo.GetVectorFileName();
    OriginalVectorFileName = logo.TryGetVectorOriginalFileName();
    SetLogoWidthCM(sizeCM.x);
    SetLogoHeightCM(sizeCM.y);
    Position = glm::vec2(logo.GetPosition());
    SuggestedColor = logo.GetSuggestedColor();
    GeneratedFromVectorFile = logo.IsGeneratedFromVectorFile();
    GeneratedFromLogoLibrary = logo.IsGeneratedFromLogoLibrary();
    ReplacedVectorFile = logo.GetReplacedVectorFile();
    LogoLibraryID = logo.GetLogoLibraryID();
    maskCropData = logo.GetMaskCropData();
}

std::shared_ptr<CustomPatchInfo> CustomPatchInfo::Clone() const {
    auto clone = std::make_shared<CustomPatchInfo>(*this);
    clone->AreaDisplayName.clear();
    clone->LogoPositionEnum = CustomLogoPosition::NONE;
    return clone;
}

void CustomPatchInfo::UpdateCustomPatchInfo(const CustomPatchInfo* source) {
    if (!source) return engine::LogError("PatchInfo to update from is null");
    const bool isText = source->LogoType == Enums::PatchTypeEnum::text;
    if (!isText && source->LogoType != Enums::PatchTypeEnum::logo) return;

    LogoType = source->LogoType;
    LogoFileName = source->LogoFileName;
    ProductType = source->ProductType;
    VectorFileName = source->VectorFileName;
    OriginalVectorFileName = source->OriginalVectorFileName;
    Position = source->Position;
    PatchNotes = source->PatchNotes;
    GeneratedFromVectorFile = source->GeneratedFromVectorFile;
    GeneratedFromLogoLibrary = source->GeneratedFromLogoLibrary;
    LogoLibraryID = source->LogoLibraryID;
    maskCropData = source->maskCropData;
    originalAspectRatio = source->originalAspectRatio;
    if (isText) {
        LogoWidth = source->LogoWidth;
        LogoHeight = source->LogoHeight;
        FontID = source->FontID;
        FontColorID = source->FontColorID;
        HasOutline = source->HasOutline;
        OutlineColor = source->OutlineColor;
        OutlineThicknessMM = source->OutlineThicknessMM;
        TextPatchType = source->TextPatchType;
        SuggestedColor.clear();
    } else {
        SetLogoWidthCM(source->LogoWidth);
        SetLogoHeightCM(source->LogoHeight);
        SuggestedColor = source->SuggestedColor;
    }
}

float CustomPatchInfo::GetLogoWidthCM() const {
    return ToMillimetre(LogoWidth);
}
float CustomPatchInfo::GetLogoHeightCM() const {
    return ToMillimetre(LogoHeight);
}
void CustomPatchInfo::SetLogoWidthCM(float cm) {
    LogoWidth = ToMillimetre(cm);
}
void CustomPatchInfo::SetLogoHeightCM(float cm) {
    LogoHeight = ToMillimetre(cm);
}

void CustomPatchInfo::SetPosition(glm::vec2 normalizedOffset) {
    const auto withoutNoise = [](float offset) { return std::abs(offset) < 1e-7f ? 0 : offset; };
    Position = {withoutNoise(normalizedOffset.x), withoutNoise(normalizedOffset.y)};
}

glm::vec2 CustomPatchInfo::GetPositionCM() const {
    auto* sizes = IPaperSizes::Find();
    return sizes ? Position / 10.0f * sizes->GetPaperSize(ProductType) : glm::vec2(0, 0);
}

void CustomPatchInfo::RemoveColor(const std::string& colorID) {
    std::erase_if(Colors, [&](const CFColorScrollerData& color) { return color.pantoneID == colorID; });
}

std::vector<ColorData> CustomPatchInfo::GetSuggestedColors() const {
    return FirstSuggestedColors(SuggestedColor);
}

std::vector<ColorData> CustomPatchInfo::GetSuggestedOstrelColors(int number) const {
    return SuggestedColorsOf(SuggestedColor, &IColorPalettes::IsOstrelColorCF, number);
}

std::vector<ColorData> CustomPatchInfo::GetSuggestedPantoneCColors(int number) const {
    return SuggestedColorsOf(SuggestedColor, &IColorPalettes::IsPantoneCFColor, number);
}

std::string CustomPatchInfo::GetFontName() const {
    auto* fonts = IFontNames::Find();
    return fonts ? fonts->GetFontDisplayName(FontID) : std::string();
}

}  // namespace ostrel
