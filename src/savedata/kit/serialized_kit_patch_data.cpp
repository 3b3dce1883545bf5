/*
 * Searches the submitted patch data by uniform ID and area name, with null or false for what is
 * not found.
 */
#include "savedata/kit/serialized_kit_patch_data.h"

#include <algorithm>

namespace ostrel {

bool SerializedCSPatchData::ContainsUniformAreaPairing(const std::string& uniformId,
                                                       const std::string& areaName) const {
    return std::ranges::any_of(uniformAreaPairings, [&](const UniformAreaPairing& pairing) {
        // Both must match within one pairing: the area listed under another uniform does not
        // count.
        return pairing.uniformID == uniformId && std::ranges::count(pairing.areas, areaName) > 0;
    });
}

const SubmittedProduct* SerializedKitPatchData::FindProduct(const std::string& uniformID) const {
    const auto found = std::ranges::find(products, uniformID, &SubmittedProduct::uniformID);
    // Points into the products vector, so it is valid only as long as that vector is not changed.
    return found == products.end() ? nullptr : &*found;
}

const SubmittedLayer* SerializedKitPatchData::FindLayer(const std::string& uniformID,
                                                        const std::string& areaName) const {
    const SubmittedProduct* product = FindProduct(uniformID);
    // An unknown product and an unknown area both give null, and the caller cannot tell which it
    // was.
    if (!product) return nullptr;
    const auto found = std::ranges::find(product->layers, areaName, &SubmittedLayer::areaName);
    return found == product->layers.end() ? nullptr : &*found;
}

}  // namespace ostrel
