#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/records/record.h"
#include "foundation/product_enums.h"

namespace ostrel {

struct CustomMetadata;

// Digests of the catalogue data with which one product was made.
class CustomProductVersioningDataEntry {
public:
    CustomProductVersioningDataEntry() = default;
    CustomProductVersioningDataEntry(const CustomMetadata& metadata, std::string productBundleHash,
                                     std::string customCatalogHash);

    CustomProductType ProductType() const { return productType; }
    const std::string& MetadataMD5() const { return metadataMD5; }
    const std::string& IllustratorMD5() const { return illustratorMD5; }
    const std::string& MeshMD5() const { return meshMD5; }
    const std::string& AssetBundleHash() const { return assetBundleHash; }
    const std::string& CustomCatalogBundleHash() const { return customCatalogBundleHash; }

    JSON_FIELDS(productType, metadataMD5, illustratorMD5, meshMD5, assetBundleHash, customCatalogBundleHash)

private:
    CustomProductType productType = CustomProductType::NONE;
    std::string metadataMD5;
    std::string illustratorMD5;
    std::string meshMD5;
    std::string assetBundleHash;
    std::string customCatalogBundleHash;
};

// At most one entry a product, the last one set at the end.
struct ProductsVersioningData {
    std::vector<std::shared_ptr<CustomProductVersioningDataEntry>> customProductsVersioningData;

    void SetProductVersioningData(std::shared_ptr<CustomProductVersioningDataEntry> newEntry);
    void RemoveProductVersioningData(CustomProductType productType);
    std::shared_ptr<CustomProductVersioningDataEntry> GetProductVersioningData(CustomProductType productType) const;

    JSON_FIELDS(customProductsVersioningData)
};

}  // namespace ostrel
