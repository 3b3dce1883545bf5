#pragma once
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

// An area of the laboratory's, while the kit allows none. What stands there stays stored, and counts nowhere.
inline bool IsForbidden(const SavedataKit& kit, const UniformAreaSaveData& area) {
    return area.areaType == AreaType::FreeAreaLab && !kit.FreeCustomizationLabEnabled();
}

}  // namespace ostrel
