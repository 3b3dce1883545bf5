#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "foundation/enums.h"
#include "savedata/patch/color_entries.h"

// A kit, as the PDF service gets it. Texts are in the user's language, prices in the kit's currency.
namespace ostrel {

struct PDFPatchInfo {
    std::string logoFilename, areaName;
    std::string patchApplicationType;
    Enums::PatchApplicationTypeEnum patchApplicationTypeEnum{};
    std::string patchProcessingType;
    Enums::PatchProcessingTypeEnum patchProcessingTypeEnum{};
    std::string SKU, size;
    Enums::PatchSize sizeEnum{};
    std::string dimension;
    Enums::PatchDimension dimensionEnum{};
    std::string widthJunior, heightJunior, widthSenior, heightSenior, widthTagliaUnica, heightTagliaUnica;
    std::string fontID, fontName, fontColorID, fontColorRGB, fontColorHex, price;
    std::string patchColorPalette;  // always empty
    std::vector<CSColorScrollerData> usedColors;
    bool optional = false;
    std::string personalizationCodeJRTU, personalizationCodeSR, vectorFileName;
    JSON_FIELDS(logoFilename, areaName, patchApplicationType, patchApplicationTypeEnum, patchProcessingType,
                patchProcessingTypeEnum, SKU, size, sizeEnum, dimension, dimensionEnum, widthJunior, heightJunior,
                widthSenior, heightSenior, widthTagliaUnica, heightTagliaUnica, fontID, fontName, fontColorID,
                fontColorRGB, fontColorHex, price, patchColorPalette, usedColors, optional, personalizationCodeJRTU,
                personalizationCodeSR, vectorFileName)
};

struct PDFUniformArea {
    std::string AreaName, AreaType, AreaNote;
    bool IsEmpty = false;
    std::vector<std::string> AreaColors;
    std::string FontColorHex;
    std::string LogoImage;  // a name among the document's logos
    glm::vec2 AreaPositionInScreenshot{0, 0};
    PDFPatchInfo PatchData;
    JSON_FIELDS(AreaName, AreaType, AreaNote, IsEmpty, AreaColors, FontColorHex, LogoImage, AreaPositionInScreenshot,
                PatchData)
};

struct PDFUniform {
    std::string ID, SKU, Name, UserDefinedName, Category, Description, LegacyCategory;
    std::string ScreenshotFRONT, ScreenshotBACK;  // JPEG
    bool IsModified = false;
    std::vector<PDFUniformArea> Areas;
    std::string Price, TotalPrice, TotalPriceJR;
    float TotalPriceValue = 0, TotalPriceJRValue = 0;
    bool HasJunior = false;  // always
    std::string CSCategory;  // always empty
    int orderInSubkit = -1;
    JSON_FIELDS(ID, SKU, Name, UserDefinedName, Category, Description, LegacyCategory, ScreenshotFRONT, ScreenshotBACK,
                IsModified, Areas, Price, TotalPrice, TotalPriceJR, TotalPriceValue, TotalPriceJRValue, HasJunior,
                CSCategory, orderInSubkit)
};

struct PDFSubkit {
    std::string ID, Name;
    std::vector<PDFUniform> Uniforms;
    std::vector<std::string> Customs;  // always empty: kits no longer hold designs
    bool SellAsKit = false;
    bool HasJunior = false;  // always
    std::string Category, SubkitTotalPrice, SubkitTotalPriceJunior;
    float SubkitTotalPriceValue = 0, SubkitTotalPriceJuniorValue = 0;
    JSON_FIELDS(ID, Name, Uniforms, Customs, SellAsKit, HasJunior, Category, SubkitTotalPrice, SubkitTotalPriceJunior,
                SubkitTotalPriceValue, SubkitTotalPriceJuniorValue)
};

struct PDFKit {
    bool IsOutdated = false;
    std::string ID, Info, Details, Name;
    std::vector<PDFSubkit> SubKits;
    std::string pdfNotes;
    bool isDraft = false;  // it lacks something that its workflow asks for
    JSON_FIELDS(IsOutdated, ID, Info, Details, Name, SubKits, pdfNotes, isDraft)
};

}  // namespace ostrel
