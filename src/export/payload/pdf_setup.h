#pragma once
#include <string>
#include <vector>

#include "foundation/product_enums.h"
#include "savedata/base/workflow_status.h"
#include "savedata/custom/custom_flow_info.h"
#include "savedata/custom/custom_values.h"

// A custom bundle, as the PDF service gets it. Texts are in the user's language.
namespace ostrel {

// The font and the colours of a name, a number or initials.
struct NumberAndTextLogoInfo {
    ostrel::CustomProductType CustomProductType = ostrel::CustomProductType::NONE;
    Enums::PatchTypeEnum LogoType = Enums::PatchTypeEnum::NONE;
    OstrelFontType FontID{};
    std::string TextFontName, TextFontColor;
    bool HasTextOutline = false;
    std::string OutlineTextColor;
    JSON_FIELDS(CustomProductType, LogoType, FontID, TextFontName, TextFontColor, HasTextOutline, OutlineTextColor)
};

struct PDFViews {
    std::string front, back, side, otherSide;  // PNG
};

// The shirt, the shorts or the socks of a design. The service does not take every field of each: see PDFcustom.
struct PDFProduct {
    bool isPresent = false;
    std::string ProductID, ProductNAME;
    OstrelSport SportName{};
    OstrelGender Gender{};
    OpenDesignInfo DesignInfo{};
    std::string Fitting, Material, Fabric, Neck, Sizes;
    std::vector<std::string> BodyColors, BodyColorsGroup, BodyAreaNames;  // side by side
    std::vector<std::string> NeckColors, HeroColors;
    bool hasTemplate = false;
    std::string TemplateID, TemplateNAME;
    std::vector<std::string> TemplateColors;
    PDFViews views;
};

struct PDFcustom {
    CustomCategory category{};
    int numberByCategory = 0, savedataVersion = 0;
    bool isOutdated = false;
    ostrel::CustomFlowInfo CustomFlowInfo;
    PDFProduct Shirt, Shorts, Socks;
    PDFViews Complete;
    std::vector<NumberAndTextLogoInfo> NumberAndTextLogoInfos;
    // These are never filled.
    std::string Details;
    std::vector<std::string> ShortsColors;
    bool HasLogoShirt = false, HasLogoShorts = false;
    JSON_FIELDS(
        category, numberByCategory, savedataVersion, isOutdated, CustomFlowInfo, Details, (Shirt.isPresent, "HasShirt"),
        (Shirt.ProductID, "ShirtProductID"), (Shirt.ProductNAME, "ShirtProductNAME"),
        (Shirt.SportName, "ShirtSportName"), (Shirt.Gender, "ShirtGender"), (Shirt.DesignInfo, "ShirtDesignInfo"),
        (Shirt.Fitting, "ShirtFitting"), (Shirt.Material, "ShirtMaterial"), (Shirt.Fabric, "ShirtFabric"),
        (Shirt.Neck, "ShirtNeck"), (Shirt.Sizes, "ShirtSizes"), (Shorts.isPresent, "HasShorts"),
        (Shorts.ProductID, "ShortsProductID"), (Shorts.ProductNAME, "ShortsProductNAME"),
        (Shorts.SportName, "ShortsSportName"), (Shorts.Gender, "ShortsGender"), (Shorts.DesignInfo, "ShortsDesignInfo"),
        (Shorts.Fitting, "ShortsFitting"), (Shorts.Material, "ShortsMaterial"), (Shorts.Fabric, "ShortsFabric"),
        (Shorts.Neck, "ShortsNeck"), (Shorts.Sizes, "ShortsSizes"), (Socks.isPresent, "HasSocks"),
        (Socks.ProductID, "SocksProductID"), (Socks.ProductNAME, "SocksProductNAME"),
        (Socks.SportName, "SocksSportName"), (Socks.Gender, "SocksGender"), (Socks.DesignInfo, "SocksDesignInfo"),
        (Socks.Fitting, "SocksFitting"), (Socks.Material, "SocksMaterial"), (Socks.Fabric, "SocksFabric"),
        (Socks.Sizes, "SocksSizes"), (Shirt.BodyColors, "ShirtBodyColors"),
        (Shirt.BodyColorsGroup, "ShirtBodyColorsGroup"), (Shirt.BodyAreaNames, "ShirtBodyAreaNames"),
        (Shirt.NeckColors, "ShirtNeckColors"), (Shirt.HeroColors, "ShirtHeroColors"), ShortsColors,
        (Shorts.BodyColors, "ShortsBodyColors"), (Shorts.BodyColorsGroup, "ShortsBodyColorsGroup"),
        (Shorts.BodyAreaNames, "ShortsBodyAreaNames"), (Shorts.HeroColors, "ShortsHeroColors"),
        (Socks.BodyColors, "SocksBodyColors"), (Socks.BodyColorsGroup, "SocksBodyColorsGroup"),
        (Socks.BodyAreaNames, "SocksBodyAreaNames"), (Socks.HeroColors, "SocksHeroColors"),
        (Shirt.hasTemplate, "HasShirtTemplate"), (Shirt.TemplateID, "ShirtTemplateID"),
        (Shirt.TemplateNAME, "ShirtTemplateNAME"), (Shirt.TemplateColors, "ShirtTemplateColors"),
        (Socks.hasTemplate, "HasSocksTemplate"), (Socks.TemplateID, "SocksTemplateID"),
        (Socks.TemplateNAME, "SocksTemplateNAME"), (Socks.TemplateColors, "SocksTemplateColors"),
        (Shirt.views.front, "SetupScreenshotFRONTSHIRT"), (Shirt.views.back, "SetupScreenshotBACKSHIRT"),
        (Shirt.views.side, "SetupScreenshotSIDESHIRT"), (Shirt.views.otherSide, "SetupScreenshotOTHERSIDESHIRT"),
        (Shorts.views.front, "SetupScreenshotFRONTSHORTS"), (Shorts.views.back, "SetupScreenshotBACKSHORTS"),
        (Shorts.views.side, "SetupScreenshotSIDESHORTS"), (Shorts.views.otherSide, "SetupScreenshotOTHERSIDESHORTS"),
        (Socks.views.front, "SetupScreenshotFRONTSOCKS"), (Socks.views.back, "SetupScreenshotBACKSOCKS"),
        (Socks.views.side, "SetupScreenshotSIDESOCKS"), (Complete.front, "SetupScreenshotFRONTCOMPLETE"),
        (Complete.back, "SetupScreenshotBACKCOMPLETE"), (Complete.side, "SetupScreenshotSIDECOMPLETE"),
        (Complete.otherSide, "SetupScreenshotOTHERSIDECOMPLETE"), HasLogoShirt, HasLogoShorts, NumberAndTextLogoInfos)
};

struct PDFSetup {
    std::string IsInsideAKitID;  // always empty
    bool IsOutdated = false;
    std::string ID, Name, CodeFormatted, Details, Customer;
    std::vector<PDFcustom> Customs;
    WorkflowStatus CFStatus{};
    std::string pdfNotes;  // always empty
    JSON_FIELDS(IsInsideAKitID, IsOutdated, ID, Name, CodeFormatted, Details, Customer, Customs, CFStatus, pdfNotes)
};

}  // namespace ostrel
