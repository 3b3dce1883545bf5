#pragma once
#include <functional>
#include <memory>

#include "engine/core/guard.h"

namespace ostrel {

class SavedataCustom;

// Calls `open` when a saved design may go to the 3D configurator: at once, or after the user has seen what changed and
// it has been repaired. Otherwise the user is told why not. When a newer record of the design arrives from the cloud
// meanwhile, that is the one that is checked and opened.
void OpenWhenUpToDate(engine::Owner owner, std::shared_ptr<SavedataCustom> custom,
                      std::function<void(std::shared_ptr<SavedataCustom>)> open);

}  // namespace ostrel
