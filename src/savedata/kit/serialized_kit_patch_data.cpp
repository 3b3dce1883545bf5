#include "savedata/kit/serialized_kit_patch_data.h"

#include <algorithm>

namespace ostrel {

bool SerializedCSPatchData::ContainsUniformAreaPairing(const std::string& uniformId,
                                                       const std::string& areaName) const {
    return std::ranges::any_of(uniformAreaPairings, [&](const UniformAreaPairing& pairing) {
        return pairing.uniformID == uniformId && std::ranges::count(pairing.areas, areaName) > 0;
    });
}

}  // namespace ostrel
