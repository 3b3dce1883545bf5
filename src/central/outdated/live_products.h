#pragma once
#include "central/outdated/product_checks.h"
#include "refdata/products3d/custom_metadata_manager.h"

// A saved design beside the range of products that is on this device now.
namespace ostrel {

CustomMetadataPtr LiveDescriptionOf(const SavedataCustom& custom, CustomProductType type);  // null: there is none
std::string LiveCatalogHash();
const Supplies& LiveSupplies();

// From now on the design counts as made with the product as it is today.
void SetLiveVersioningData(SavedataCustom& custom, const CustomMetadata& product);
void SetLiveVersioningData(SavedataCustom& custom);  // all its products

// Whether the design's own models are on the device; others of its sport may have changed since the last download.
// `sport` is NONE when no product tells it.
bool DownloadedSportABCheck(const SavedataCustom& custom, OstrelSport& sport);
void TellThatSportIsMissing(OstrelSport sport);

}  // namespace ostrel
