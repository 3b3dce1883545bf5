#pragma once
#include <memory>

namespace ostrel {

class SavedataCustomBundle;

bool CanCreateNewCustomBundleRevision(const SavedataCustomBundle& bundle);

// Has the cloud reserve the revision, copies the bundle and uploads the copy; the side menu then shows
// it. A revision that does not reach the cloud is taken off the device again.
void RequestNewRevision(const std::shared_ptr<SavedataCustomBundle>& bundle);
void OfferNewRevision(const std::shared_ptr<SavedataCustomBundle>& bundle);  // from the custom flow; asks first

}  // namespace ostrel
