#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/records/record.h"
#include "foundation/enums.h"
#include "refdata/colors/color_data.h"
#include "savedata/patch/color_entries.h"

namespace ostrel {

// How the patch on one area of a kit's product is made. Texts that were never set differ from empty ones until the
// record is stored.
struct PatchInfoSavedata {
    std::optional<std::string> patchID;  // all records of one club-shop patch share it
    std::optional<std::string> logoFilename;
    std::optional<std::string> areaName;
    Enums::PatchApplicationTypeEnum patchApplicationType = Enums::PatchApplicationTypeEnum::None;
    Enums::PatchProcessingTypeEnum patchProcessingType = Enums::PatchProcessingTypeEnum::None;
    std::optional<std::string> SKU;
    Enums::PatchSize size = Enums::PatchSize::None;
    Enums::PatchDimension dimension = Enums::PatchDimension::None;
    std::optional<std::string> widthJunior;  // centimetres as decimal texts
    std::optional<std::string> heightJunior;
    std::optional<std::string> widthSenior;
    std::optional<std::string> heightSenior;
    std::optional<std::string> widthTagliaUnica;
    std::optional<std::string> heightTagliaUnica;
    int fontID = 0;
    std::optional<std::string> fontColorID;
    float price = 0;
    Enums::PatchColorPalette patchColorPalette = Enums::PatchColorPalette::OstrelColor;
    std::vector<CSColorScrollerData> usedColors;
    std::optional<std::string> vectorFileName;
    std::optional<std::string> originalVectorFileName;
    bool generatedFromVectorFile = false;
    bool generatedFromLogoLibrary = false;
    std::vector<ColorData> suggestedColor;
    Enums::PatchOptional patchOptional = Enums::PatchOptional::Unknown;
    std::optional<std::string> personalizationCodeJRTU;  // junior or one size
    std::optional<std::string> personalizationCodeSR;
    int quantity = 0;
    std::optional<std::string> logoLibraryID;

    void ResetPatchInfo();
    void ResetPatchInfoKeepData(bool keepVector, bool keepCodicePers);
    void ResetPatchInfoFromSize();
    void SetData(const PatchInfoSavedata& data, bool overrideFilename);
    bool ContainsColor(const CSColorScrollerData& colorData) const;      // by hex text
    bool ContainsColorByID(const CSColorScrollerData& colorData) const;  // by id
    void RemoveColor(const std::string& colorID);
    std::vector<ColorData> GetSuggestedColors() const;  // at most 10
    // The first `number` of one palette; 0 or less: all of them.
    std::vector<ColorData> GetSuggestedOstrelColors(int number) const;
    std::vector<ColorData> GetSuggestedMadeiraColors(int number) const;
    std::vector<ColorData> GetSuggestedPantoneCColors(int number) const;
    const std::vector<ColorData>& GetAllSuggestedColors() const { return suggestedColor; }
    void SetSuggestedColors(std::vector<ColorData> color) { suggestedColor = std::move(color); }
    void SetQuantity(int newQuantity) { quantity = newQuantity; }
    std::string TryGetOriginalVectorFileName() const;

    JSON_FIELDS(patchID, logoFilename, areaName, patchApplicationType, patchProcessingType, SKU, size, dimension,
                widthJunior, heightJunior, widthSenior, heightSenior, widthTagliaUnica, heightTagliaUnica, fontID,
                fontColorID, price, patchColorPalette, usedColors, vectorFileName, originalVectorFileName,
                generatedFromVectorFile, generatedFromLogoLibrary, suggestedColor, patchOptional,
                personalizationCodeJRTU, personalizationCodeSR, quantity, logoLibraryID)
};

}  // namespace ostrel
