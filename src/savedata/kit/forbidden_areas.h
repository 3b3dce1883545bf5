#pragma once
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

// An area of the laboratory's, while the kit allows none. What stands there stays stored, and counts nowhere.
inline bool IsForbidden(const SavedataKit& kit, const UniformAreaSaveData& area) {
    return area.areaType == AreaType::FreeAreaLab && !kit.FreeCustomizationLabEnabled();
}

// Whether something stands on a product, as far as the kit counts it.
inline bool IsModified(const SavedataKit& kit, SavedataUniform product) {
    std::erase_if(product.areas, [&kit](const auto& area) { return IsForbidden(kit, *area); });
    return product.IsModified();
}

}  // namespace ostrel
