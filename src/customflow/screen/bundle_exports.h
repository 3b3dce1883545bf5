#pragma once
#include <memory>

#include "engine/core/guard.h"

// What leaves the custom flow as a file. Each asks the user first, and goes on only while its owner waits.
namespace ostrel {

class SavedataCustomBundle;

void OfferBrochure(engine::Owner owner, const std::shared_ptr<SavedataCustomBundle>& bundle);
void OfferOrderSheet(engine::Owner owner, const std::shared_ptr<SavedataCustomBundle>& bundle);
// Into a new folder inside the one that the user chooses.
void DownloadVectorFiles(engine::Owner owner, const std::shared_ptr<SavedataCustomBundle>& bundle);

}  // namespace ostrel
