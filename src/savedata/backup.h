#pragma once
#include "savedata/savedata_team.h"

// The device's version of a save that a download is about to replace, as a save of its own. The caller copies files.
namespace ostrel {

std::shared_ptr<SavedataKit> BackupOf(const SavedataKit& kit);
std::shared_ptr<SavedataCustomBundle> BackupOf(const SavedataCustomBundle& bundle);  // without its designs

}  // namespace ostrel
