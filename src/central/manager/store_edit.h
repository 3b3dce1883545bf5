#pragma once
#include <memory>

namespace ostrel {

class ICloudSave;

// For what the user has changed: stamped with who and where, and sent by the next pass. Answers whether it reached the
// disk; a failure has been told.
bool StoreEdit(const std::shared_ptr<ICloudSave>& save);

}  // namespace ostrel
