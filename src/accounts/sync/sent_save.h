#pragma once
#include <memory>
#include <string>

#include "savedata/base/cloud_save.h"

namespace ostrel {

// What another shop gets: the design, without what this shop and its workflows have added. Nothing for a team.
std::shared_ptr<ICloudSave> CopyForStore(const std::shared_ptr<ICloudSave>& save, const std::string& shopID);

}  // namespace ostrel
