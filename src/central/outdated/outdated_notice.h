#pragma once
#include <memory>

#include "engine/core/routine.h"

namespace ostrel {

class SavedataCustom;

// For the opening of a saved design: whether it may go to the 3D configurator, at once, or after the user has seen what
// changed and it has been repaired. Otherwise the user is told why not. When a newer record of the design arrives from
// the cloud meanwhile, that is the one that is checked, and that `design` names in the end.
engine::Routine BringUpToDate(std::shared_ptr<SavedataCustom>* design, bool* mayOpen);

}  // namespace ostrel
