#pragma once
#include <memory>

#include "engine/core/routine.h"

namespace ostrel {

class SavedataCustomBundle;
class SavedataKit;

// Before a save opens for review: its patches get the ids and the vector files of the logo library. What has changed is
// stored. `isOk` is false once the user has been told of a failure.
engine::Routine RefreshLogos(std::shared_ptr<SavedataKit> kit, bool* isOk);
engine::Routine RefreshLogos(std::shared_ptr<SavedataCustomBundle> bundle, bool* isOk);

}  // namespace ostrel
