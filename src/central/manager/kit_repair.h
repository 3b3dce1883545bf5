#pragma once
#include <memory>

#include "engine/core/routine.h"

namespace ostrel {

class SavedataKit;

// For the opening of a kit in the kit builder: whether it fits the catalogue of today, at once, or after the user has
// seen what changed and it has been repaired and stored. Pictures of changed products follow by themselves.
engine::Routine FixOutdatedKit(std::shared_ptr<SavedataKit> kit, bool* isInOrder);

}  // namespace ostrel
