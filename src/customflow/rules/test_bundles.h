#pragma once
// Small bundles for tests.
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {

// Complete: an area, a size, two colours and a vector file.
inline CustomPatchInfo LogoPatch() {
    CustomPatchInfo patch;
    patch.AreaName = "FrontHeart";
    patch.LogoFileName = "crest.png";
    patch.VectorFileName = "my logo.ai";
    patch.LogoWidth = 10;
    patch.LogoHeight = 5;
    patch.Colors = {{"01", {}, "FF0000", "", false, true}, {"02", {}, "00FF00", "", false, true}};
    return patch;
}

inline CustomPatchInfo NumberPatch() {
    CustomPatchInfo patch;
    patch.AreaName = "BackNumber";
    patch.LogoType = Enums::PatchTypeEnum::text;
    patch.TextPatchType = Enums::PatchTextTypeEnum::Numbers;
    patch.FontColorID = "01";
    patch.LogoHeight = 20;
    return patch;
}

// Adds a custom with one product, "P", of which 1 to 149 are ordered.
inline CustomProductInfo& AddProduct(SavedataCustomBundle& bundle, CustomProductType type,
                                     const std::vector<CustomPatchInfo>& patches = {}) {
    const auto product = std::make_shared<CustomProductInfo>(type, glm::vec2(1000));
    product->ProductQuantity = CustomProductOrderQuantity::TIER1;
    for (const CustomPatchInfo& patch : patches) {
        product->AddLogoInfo(patch.Clone());
        product->LogoInfos.back()->ProductType = type;
    }
    const auto custom = std::make_shared<SavedataCustom>();
    custom->SetProductID(type, "P");
    custom->CustomFlowInfo->ProductInfos = {product};
    bundle.Customs.push_back(custom);
    return *product;
}

}  // namespace ostrel
