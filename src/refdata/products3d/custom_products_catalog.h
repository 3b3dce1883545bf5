#pragma once
#include <memory>
#include <string>
#include <vector>

#include "refdata/products3d/custom_metadata.h"

namespace ostrel {

NAMED_ENUM(CustomProductCatalogStatus, ONLINE = 0, OFFLINE = 1)

struct CustomProductCatalogEntry {
    std::shared_ptr<CustomMetadata> metadata;
    CustomProductCatalogStatus status = CustomProductCatalogStatus::ONLINE;  // OFFLINE: no longer offered
    JSON_FIELDS(metadata, status)
};

// One version of the range of 3D products. Saves keep its hash, to find the descriptions they were made with.
class CustomProductsCatalog {
public:
    const std::string& Hash() const { return catalogHash; }
    const std::vector<std::shared_ptr<CustomProductCatalogEntry>>& CustomProducts() const { return customProducts; }
    void UpdateHash();

    std::string catalogHash;  // of the catalog's text without it
    std::vector<std::shared_ptr<CustomProductCatalogEntry>> customProducts;
    JSON_FIELDS(catalogHash, customProducts)
};

}  // namespace ostrel
