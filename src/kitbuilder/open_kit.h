#pragma once
#include <memory>

#include "engine/core/routine.h"

namespace ostrel {

class SavedataKit;

// For the opening of a stored kit: repairs it where it is outdated, and shows it in the place of the kit that is open
// there. `isShown` stays false when the user would rather not, or has been told why it cannot be shown.
engine::Routine OpenInKitBuilder(std::shared_ptr<SavedataKit> kit, bool* isShown);

}  // namespace ostrel
