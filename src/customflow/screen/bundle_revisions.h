#pragma once
#include <memory>

#include "engine/core/guard.h"

namespace ostrel {

class SavedataCustomBundle;

bool CanCreateNewCustomBundleRevision(const SavedataCustomBundle& bundle);

// Has the cloud reserve the revision, copies the bundle and uploads the copy; the side menu then shows
// it. A revision that does not reach the cloud is taken off the device again.
void RequestNewRevision(const std::shared_ptr<SavedataCustomBundle>& bundle);
void OfferNewRevision(engine::Owner owner, const std::shared_ptr<SavedataCustomBundle>& bundle);  // asks first

}  // namespace ostrel
