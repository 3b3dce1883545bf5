#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <string>
#include <vector>

#include "foundation/product_enums.h"
#include "refdata/colors/color_data.h"
#include "savedata/kit/mask_crop_data.h"
#include "savedata/patch/color_entries.h"

namespace ostrel {

class LogoPatchInfo;
class TextPatchInfo;

// One patch of a custom: a logo, or a name, number or initials.
struct CustomPatchInfo {
    std::string ID;
    std::string AreaName;
    Enums::PatchTypeEnum LogoType = Enums::PatchTypeEnum::logo;  // logo or text; `TextPatchType` tells texts apart
    std::string LogoFileName;
    CustomProductType ProductType = CustomProductType::NONE;
    Enums::PatchColorPalette ColorPalette = Enums::PatchColorPalette::OstrelColor;
    std::string VectorFileName;  // for production
    std::string OriginalVectorFileName;
    float LogoWidth = 0;  // centimetres
    float LogoHeight = 0;
    glm::vec2 Position{0, 0};  // from the middle of its area, normalised to the paper pattern
    std::vector<CFColorScrollerData> Colors;
    OstrelFontType FontID = OstrelFontType::CENTURY;
    std::string FontColorID;
    bool HasOutline = false;
    std::string OutlineColor;
    float OutlineThicknessMM = 0;
    Enums::PatchTextTypeEnum TextPatchType = Enums::PatchTextTypeEnum::None;
    std::string PatchNotes;
    bool GeneratedFromVectorFile = false;
    bool GeneratedFromLogoLibrary = false;
    std::string ReplacedVectorFile;
    std::vector<ColorData> SuggestedColor;
    std::string LogoLibraryID;
    std::shared_ptr<MaskCropData> maskCropData;  // shared with clones
    float originalAspectRatio = 0;               // height by width when it was first placed
    std::string AreaDisplayName;                 // this and the next only in copies for display
    CustomLogoPosition LogoPositionEnum = CustomLogoPosition::NONE;

    CustomPatchInfo();  // a new ID, as in every constructor
    CustomPatchInfo(const TextPatchInfo& text, CustomProductType productType);
    CustomPatchInfo(const LogoPatchInfo& logo, glm::vec2 sizeCM, CustomProductType productType);

    const std::string& Identity() const { return ID; }
    std::shared_ptr<CustomPatchInfo> Clone() const;  // keeps the ID
    void UpdateCustomPatchInfo(const CustomPatchInfo* source);

    float GetLogoWidthCM() const;  // with one decimal, as the setters store them
    float GetLogoHeightCM() const;
    void SetLogoWidthCM(float cm);
    void SetLogoHeightCM(float cm);
    glm::vec2 GetSizeCM() const { return {LogoWidth, LogoHeight}; }
    glm::vec2 GetPosition() const { return Position; }
    void SetPosition(glm::vec2 normalizedOffset);
    glm::vec2 GetPositionCM() const;
    void SetOriginalAspectRatio(glm::vec2 size) { originalAspectRatio = size.y / size.x; }
    float GetOriginalAspectRatio() const { return originalAspectRatio; }

    std::vector<CFColorScrollerData>& GetColors() { return Colors; }
    const std::vector<CFColorScrollerData>& GetColors() const { return Colors; }
    void AddColor(CFColorScrollerData color) { Colors.push_back(std::move(color)); }
    void ClearColors() { Colors.clear(); }
    void RemoveAllColors() { Colors.clear(); }
    void RemoveColor(const std::string& colorID);
    std::vector<ColorData> GetSuggestedColors() const;  // at most 10
    const std::vector<ColorData>& GetAllSuggestedColors() const { return SuggestedColor; }
    void SetSuggestedColors(std::vector<ColorData> colors) { SuggestedColor = std::move(colors); }
    // The first `number` of one palette; 0 or less: all of them.
    std::vector<ColorData> GetSuggestedOstrelColors(int number) const;
    std::vector<ColorData> GetSuggestedPantoneCColors(int number) const;

    const std::string& GetID() const { return ID; }
    const std::string& GetAreaName() const { return AreaName; }
    void SetAreaName(const std::string& name) { AreaName = name; }
    Enums::PatchTypeEnum GetPatchType() const { return LogoType; }
    void SetPatchType(Enums::PatchTypeEnum type) { LogoType = type; }
    CustomProductType GetProductType() const { return ProductType; }
    void SetProductType(CustomProductType type) { ProductType = type; }
    Enums::PatchColorPalette GetColorPalette() const { return ColorPalette; }
    void SetColorPalette(Enums::PatchColorPalette palette) { ColorPalette = palette; }
    const std::string& GetTextureFileName() const { return LogoFileName; }
    void SetTextureFileName(const std::string& name) { LogoFileName = name; }
    const std::string& GetVectorFilename() const { return VectorFileName; }
    void SetVectorFilename(const std::string& name) { VectorFileName = name; }
    const std::string& TryGetOriginalVectorFilename() const {
        return OriginalVectorFileName.empty() ? VectorFileName : OriginalVectorFileName;
    }
    void SetOriginalVectorFilename(const std::string& name) { OriginalVectorFileName = name; }
    const std::string& GetReplacedVectorFile() const { return ReplacedVectorFile; }
    void SetReplacedVectorFile(const std::string& name) { ReplacedVectorFile = name; }
    const std::string& GetLogoLibraryID() const { return LogoLibraryID; }
    void SetLogoLibraryID(const std::string& id) { LogoLibraryID = id; }
    bool GetGeneratedFromVectorFile() const { return GeneratedFromVectorFile; }
    void SetGerenatedFromVectorFile(bool value) { GeneratedFromVectorFile = value; }
    bool GetGeneratedFromLogoLibrary() const { return GeneratedFromLogoLibrary; }
    void SetGerenatedFromLogoLibrary(bool value) { GeneratedFromLogoLibrary = value; }
    std::shared_ptr<MaskCropData> GetMaskCropData() const { return maskCropData; }
    void SetMaskCropData(std::shared_ptr<MaskCropData> data) { maskCropData = std::move(data); }
    const std::string& GetPatchNotes() const { return PatchNotes; }
    void SetPatchNotes(const std::string& notes) { PatchNotes = notes; }
    OstrelFontType GetFontType() const { return FontID; }
    void SetFontID(OstrelFontType font) { FontID = font; }
    std::string GetFontName() const;
    const std::string& GetFontColorID() const { return FontColorID; }
    void SetFontColorID(const std::string& id) { FontColorID = id; }
    bool GetHasOutline() const { return HasOutline; }
    void SetHasOutline(bool value) { HasOutline = value; }
    const std::string& GetOutlineColorID() const { return OutlineColor; }
    void SetOutlineColorID(const std::string& id) { OutlineColor = id; }
    float GetOutlineThicknessMM() const { return OutlineThicknessMM; }
    Enums::PatchTextTypeEnum GetTextPatchType() const { return TextPatchType; }
    void SetTextPatchType(Enums::PatchTextTypeEnum type) { TextPatchType = type; }

    JSON_FIELDS(ID, AreaName, LogoType, LogoFileName, ProductType, ColorPalette, VectorFileName, OriginalVectorFileName,
                LogoWidth, LogoHeight, Position, Colors, FontID, FontColorID, HasOutline, OutlineColor,
                OutlineThicknessMM, TextPatchType, PatchNotes, GeneratedFromVectorFile, GeneratedFromLogoLibrary,
                ReplacedVectorFile, SuggestedColor, LogoLibraryID, maskCropData, originalAspectRatio, AreaDisplayName,
                LogoPositionEnum)
};

}  // namespace ostrel
