#pragma once
#include <functional>
#include <memory>

#include "engine/core/guard.h"

// For what a service makes of the cloud's copy of a save: brings that up to date. Whoever calls it off may edit the
// save again while it is still on its way.
namespace ostrel {

class ICloudSave;
class SavedataBase;

void UploadThen(const engine::Owner& owner, const std::shared_ptr<ICloudSave>& save, std::function<void()> then);

// For a save that is being edited: asks, and stores it before.
void UploadFirst(engine::Owner owner, const std::shared_ptr<SavedataBase>& save, const char* questionKey,
                 std::function<void()> then);

}  // namespace ostrel
