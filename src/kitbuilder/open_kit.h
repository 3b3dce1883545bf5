#pragma once
#include <memory>

#include "engine/core/routine.h"

namespace ostrel {

class SavedataKit;

// For the opening of a stored kit: whether the user wants it repaired, where it is outdated, and leaves the kit that is
// open there. Until then nothing of it changes.
engine::Routine MakeWayInKitBuilder(std::shared_ptr<SavedataKit> kit, bool* isFree);
// After that: repairs it, and shows it. `isShown` stays false when it cannot be shown, which the user has been told.
engine::Routine OpenInKitBuilder(std::shared_ptr<SavedataKit> kit, bool* isShown);

}  // namespace ostrel
