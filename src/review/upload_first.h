#pragma once
#include <functional>
#include <memory>

#include "engine/core/guard.h"

namespace ostrel {

class SavedataBase;

// For what a service makes of the cloud's copy of a save: asks, and brings that up to date. Whoever calls it off may
// edit the save again while it is still on its way.
void UploadFirst(engine::Owner owner, const std::shared_ptr<SavedataBase>& save, const char* questionKey,
                 std::function<void()> then);

}  // namespace ostrel
