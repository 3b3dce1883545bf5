#pragma once
// Only for the sources of SavedataCustom: which fields belong to which product.
#include <array>

#include "savedata/custom/savedata_custom.h"

namespace ostrel {

using TextField = std::string SavedataCustom::*;
using ListField = std::vector<std::string> SavedataCustom::*;

// Two lists side by side.
struct SavedataCustom::NamesAndColors {
    ListField names;
    ListField colors;
};

struct SavedataCustom::ProductFields {
    CustomProductType type;
    TextField productID;
    TextField templateID;
    ListField templateColors;
    NamesAndColors areas;
    NamesAndColors heroes;
    ListField patchAreas;
    bool takesPatches;
    std::vector<TextField> screenshots;  // by `ScreenshotPosition`
};

inline const std::vector<TextField> kCompleteScreenshots = {
    &SavedataCustom::SetupScreenshotFRONTCOMPLETE, &SavedataCustom::SetupScreenshotBACKCOMPLETE,
    &SavedataCustom::SetupScreenshotSIDECOMPLETE, &SavedataCustom::SetupScreenshotOTHERSIDECOMPLETE};

}  // namespace ostrel
