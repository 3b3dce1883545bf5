#pragma once
#include <string>

#include "foundation/product_enums.h"

// What addresses and asset names are made of. The records of the product catalog and of the table of products convert
// by themselves: GetCustomPrefab(metadata, …).
namespace ostrel {

struct CatalogProduct {
    std::string productID, productName, illustratorMD5;
    OstrelSport sportID = OstrelSport::NONE;
    CustomProductType productType = CustomProductType::NONE;

    CatalogProduct() = default;
    template <class CustomMetadata>
    requires requires(const CustomMetadata& metadata) { metadata.illustratorMD5; }
    CatalogProduct(const CustomMetadata& metadata)
        : productID(metadata.productID),
          productName(metadata.productName),
          illustratorMD5(metadata.illustratorMD5),
          sportID(metadata.sportID),
          productType(metadata.productType) {}
};

struct TableProduct {
    std::string ProductID, Name;
    OstrelSport SportID = OstrelSport::NONE;

    TableProduct() = default;
    template <class OstrelProductDescriptor>
    requires requires(const OstrelProductDescriptor& row) { row.SportID; }
    TableProduct(const OstrelProductDescriptor& row) : ProductID(row.ProductID), Name(row.Name), SportID(row.SportID) {}
};

}  // namespace ostrel
