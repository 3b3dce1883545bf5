#include "savedata/base/products_versioning_data.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel {

CustomProductVersioningDataEntry::CustomProductVersioningDataEntry(const CustomMetadata& metadata,
                                                                   std::string productBundleHash,
                                                                   std::string customCatalogHash)
    : productType(metadata.productType),
      metadataMD5(metadata.GetMD5()),
      illustratorMD5(metadata.illustratorMD5),
      meshMD5(metadata.meshMD5),
      assetBundleHash(std::move(productBundleHash)),
      customCatalogBundleHash(std::move(customCatalogHash)) {}

void ProductsVersioningData::SetProductVersioningData(std::shared_ptr<CustomProductVersioningDataEntry> newEntry) {
    if (const auto old = GetProductVersioningData(newEntry->ProductType()))
        std::erase(customProductsVersioningData, old);
    customProductsVersioningData.push_back(std::move(newEntry));
}

void ProductsVersioningData::RemoveProductVersioningData(CustomProductType productType) {
    const auto entry = GetProductVersioningData(productType);
    if (!entry) return;
    std::erase(customProductsVersioningData, entry);
    engine::Log(
        engine::Format("<color=orange>{0} Product Versioning data removed </color>", engine::MemberName(productType)));
}

std::shared_ptr<CustomProductVersioningDataEntry> ProductsVersioningData::GetProductVersioningData(
    CustomProductType productType) const {
    for (const auto& entry : customProductsVersioningData)
        if (entry->ProductType() == productType) return entry;
    return nullptr;
}

}  // namespace ostrel
