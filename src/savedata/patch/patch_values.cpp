#include "savedata/patch/patch_values.h"

namespace ostrel {

LogoPatchInfo::LogoPatchInfo(std::string areaName, Enums::PatchTypeEnum logoType, std::string logoFileName,
                             std::string vectorFileName, std::string originalVectorFileName, float normalizedLogoWidth,
                             float normalizedLogoHeight, glm::vec3 position, const std::string&,
                             bool generatedFromVectorFile, bool generatedFromLogoLibrary,
                             std::string replacedVectorFile, std::vector<ColorData> suggestedColor,
                             std::string logoLibraryID, const std::string&, const std::string&, std::string patchID,
                             std::shared_ptr<MaskCropData> maskCropData)
    : m_patchID(std::move(patchID)),
      m_areaName(std::move(areaName)),
      m_logoType(logoType),
      m_logoFileName(std::move(logoFileName)),
      m_vectorFileName(std::move(vectorFileName)),
      m_originalVectorFileName(std::move(originalVectorFileName)),
      m_normalizedLogoWidth(normalizedLogoWidth),
      m_normalizedLogoHeight(normalizedLogoHeight),
      m_position(position),
      m_generatedFromVectorFile(generatedFromVectorFile),
      m_generatedFromLogoLibrary(generatedFromLogoLibrary),
      m_replacedVectorFile(std::move(replacedVectorFile)),
      m_suggestedColor(std::move(suggestedColor)),
      m_logoLibraryID(std::move(logoLibraryID)),
      m_maskCropData(std::move(maskCropData)) {}

TextPatchInfo::TextPatchInfo(std::string areaName, Enums::PatchTypeEnum logoType, const std::string&, float logoWidthCM,
                             float logoHeightCM, glm::vec2, glm::vec3 position, OstrelFontType fontType,
                             std::string fontColorID, bool hasOutline, std::string outlineColor,
                             float outlineThicknessMM, Enums::PatchTextTypeEnum textPatchType, std::string patchID)
    : m_patchID(std::move(patchID)),
      m_areaName(std::move(areaName)),
      m_logoType(logoType),
      m_logoWidthCM(logoWidthCM),
      m_logoHeightCM(logoHeightCM),
      m_position(position),
      m_fontType(fontType),
      m_fontColorID(std::move(fontColorID)),
      m_hasOutline(hasOutline),
      m_outlineColor(std::move(outlineColor)),
      m_outlineThicknessMM(outlineThicknessMM),
      m_textPatchType(textPatchType) {}

}  // namespace ostrel
