#pragma once
#include <functional>

#include "engine/core/records/record.h"

namespace ostrel::server {

/// What the brochure shows of the application's document; the rest of that is not read.
struct BrochureProduct {
    std::string SKU, Name, UserDefinedName, ScreenshotFRONT, ScreenshotBACK, Price, TotalPrice, TotalPriceJR;
    struct Area {
        std::string AreaName, AreaNote;
        bool IsEmpty = true;
        struct Patch {
            std::string patchApplicationType, patchProcessingType, price;
            JSON_FIELDS(patchApplicationType, patchProcessingType, price)
        };
        Patch PatchData;
        JSON_FIELDS(AreaName, AreaNote, IsEmpty, PatchData)
    };
    std::vector<Area> Areas;
    JSON_FIELDS(SKU, Name, UserDefinedName, ScreenshotFRONT, ScreenshotBACK, Price, TotalPrice, TotalPriceJR, Areas)
};
struct BrochureSection {
    std::string Name, SubkitTotalPrice;
    std::vector<BrochureProduct> Uniforms;
    JSON_FIELDS(Name, SubkitTotalPrice, Uniforms)
};
struct BrochureKit {
    std::string ID, Name, pdfNotes;
    std::vector<BrochureSection> SubKits;
    JSON_FIELDS(ID, Name, pdfNotes, SubKits)
};
struct BrochureCustom {
    std::string Details, ShirtProductNAME, ShortsProductNAME, SocksProductNAME;
    std::string SetupScreenshotFRONTCOMPLETE, SetupScreenshotBACKCOMPLETE;
    std::string SetupScreenshotSIDECOMPLETE, SetupScreenshotOTHERSIDECOMPLETE;
    JSON_FIELDS(Details, ShirtProductNAME, ShortsProductNAME, SocksProductNAME, SetupScreenshotFRONTCOMPLETE,
                SetupScreenshotBACKCOMPLETE, SetupScreenshotSIDECOMPLETE, SetupScreenshotOTHERSIDECOMPLETE)
};
struct BrochureBundle {
    std::string ID, Name, CodeFormatted, Customer;
    std::vector<BrochureCustom> Customs;
    JSON_FIELDS(ID, Name, CodeFormatted, Customer, Customs)
};
struct BrochureDocument {
    std::string TeamName, TeamInfo, Email, Phone, Language, TeamLogo, Signature, Address;
    bool IsDraft = false, ShowPrices = false;
    int ThemeId = 0;
    bool useUserDefinedNames = false;
    std::string pdfNote;
    bool getFilesFromServer = false;
    std::vector<BrochureBundle> Setups;
    std::vector<BrochureKit> Kits;
    JSON_FIELDS(TeamName, TeamInfo, Email, Phone, Language, TeamLogo, Signature, Address, IsDraft, ShowPrices, ThemeId,
                useUserDefinedNames, pdfNote, getFilesFromServer, Setups, Kits)
};

/// Gives the bytes of a picture: those in the document, or those that it names of a stored save.
using PictureSource = std::function<std::string(const std::string& saveId, const std::string& field)>;

std::string MakeBrochure(const BrochureDocument& document, const std::string& date, const PictureSource& pictures);

struct BrochureTheme {
    int id;
    const char* name;
    uint32_t paper, text, accent;
    bool printable;
    const char* tags;
};
const std::vector<BrochureTheme>& BrochureThemes();

}  // namespace ostrel::server
