#pragma once
#include <memory>

#include "engine/core/routine.h"

namespace ostrel {

class SavedataKit;

// For the opening of a kit in the kit builder: whether it fits the catalogue of today, or the user has seen what
// changed and wants it repaired. It stays as it is.
engine::Routine AskToRepairKit(std::shared_ptr<SavedataKit> kit, bool* isWanted);
// Repairs and stores it where it is outdated. Pictures of changed products follow by themselves.
engine::Routine RepairKit(std::shared_ptr<SavedataKit> kit);

}  // namespace ostrel
