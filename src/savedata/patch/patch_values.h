#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <vector>

#include "foundation/product_enums.h"
#include "refdata/colors/color_data.h"
#include "savedata/kit/mask_crop_data.h"

// What the 3D configurator hands over when it makes a patch.
namespace ostrel {

class LogoPatchInfo {
public:
    LogoPatchInfo(std::string areaName, Enums::PatchTypeEnum logoType, std::string logoFileName,
                  std::string vectorFileName, std::string originalVectorFileName, float normalizedLogoWidth,
                  float normalizedLogoHeight, glm::vec3 position, const std::string& patchNotes,
                  bool generatedFromVectorFile, bool generatedFromLogoLibrary, std::string replacedVectorFile,
                  std::vector<ColorData> suggestedColor, std::string logoLibraryID, const std::string& filePath,
                  const std::string& vectorFilePath, std::string patchID, std::shared_ptr<MaskCropData> maskCropData);

    const std::string& GetPatchID() const { return m_patchID; }
    const std::string& GetAreaName() const { return m_areaName; }
    Enums::PatchTypeEnum GetLogoType() const { return m_logoType; }
    const std::string& GetLogoFileName() const { return m_logoFileName; }
    const std::string& GetVectorFileName() const { return m_vectorFileName; }
    const std::string& TryGetVectorOriginalFileName() const {
        return m_originalVectorFileName.empty() ? m_vectorFileName : m_originalVectorFileName;
    }
    float GetNormalizedLogoWidth() const { return m_normalizedLogoWidth; }
    float GetNormalizedLogoHeight() const { return m_normalizedLogoHeight; }
    glm::vec3 GetPosition() const { return m_position; }
    bool IsGeneratedFromVectorFile() const { return m_generatedFromVectorFile; }
    bool IsGeneratedFromLogoLibrary() const { return m_generatedFromLogoLibrary; }
    const std::string& GetReplacedVectorFile() const { return m_replacedVectorFile; }
    const std::vector<ColorData>& GetSuggestedColor() const { return m_suggestedColor; }
    const std::string& GetLogoLibraryID() const { return m_logoLibraryID; }
    std::shared_ptr<MaskCropData> GetMaskCropData() const { return m_maskCropData; }

private:
    std::string m_patchID;
    std::string m_areaName;
    Enums::PatchTypeEnum m_logoType;
    std::string m_logoFileName;
    std::string m_vectorFileName;
    std::string m_originalVectorFileName;
    float m_normalizedLogoWidth;
    float m_normalizedLogoHeight;
    glm::vec3 m_position;
    bool m_generatedFromVectorFile;
    bool m_generatedFromLogoLibrary;
    std::string m_replacedVectorFile;
    std::vector<ColorData> m_suggestedColor;
    std::string m_logoLibraryID;
    std::shared_ptr<MaskCropData> m_maskCropData;
};

class TextPatchInfo {
public:
    TextPatchInfo(std::string areaName, Enums::PatchTypeEnum logoType, const std::string& logoFileName,
                  float logoWidthCM, float logoHeightCM, glm::vec2 originalAspectRatio, glm::vec3 position,
                  OstrelFontType fontType, std::string fontColorID, bool hasOutline, std::string outlineColor,
                  float outlineThicknessMM, Enums::PatchTextTypeEnum textPatchType, std::string patchID);

    const std::string& GetPatchID() const { return m_patchID; }
    const std::string& GetAreaName() const { return m_areaName; }
    Enums::PatchTypeEnum GetLogoType() const { return m_logoType; }
    float GetLogoWidthCM() const { return m_logoWidthCM; }
    float GetLogoHeightCM() const { return m_logoHeightCM; }
    glm::vec3 GetPosition() const { return m_position; }
    OstrelFontType GetFontID() const { return m_fontType; }
    const std::string& GetFontColorID() const { return m_fontColorID; }
    bool HasOutline() const { return m_hasOutline; }
    const std::string& GetOutlineColorID() const { return m_outlineColor; }
    Enums::PatchTextTypeEnum GetTextPatchType() const { return m_textPatchType; }
    float GetOutlineThicknessMM() const { return m_outlineThicknessMM; }

private:
    std::string m_patchID;
    std::string m_areaName;
    Enums::PatchTypeEnum m_logoType;
    float m_logoWidthCM;
    float m_logoHeightCM;
    glm::vec3 m_position;
    OstrelFontType m_fontType;
    std::string m_fontColorID;
    bool m_hasOutline;
    std::string m_outlineColor;
    float m_outlineThicknessMM;
    Enums::PatchTextTypeEnum m_textPatchType;
};

}  // namespace ostrel
