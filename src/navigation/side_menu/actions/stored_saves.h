#pragma once
#include "central/manager/is_stored.h"

// While a question is open, the cloud may change a save or take it away. So every action asks again whether it is there
// and whether it is allowed.
namespace ostrel {

class ICloudSave;
class SavedataCustom;
class SavedataCustomBundle;
class SavedataKit;
class SavedataTeam;

std::shared_ptr<SavedataTeam> TeamHolding(const ICloudSave& save);

bool IsSyncing(const std::shared_ptr<ICloudSave>& save);  // of a team: also any of its saves
bool RefuseWhileSyncing(const std::shared_ptr<ICloudSave>& save, const char* titleKey);  // tells the user so

// What the "more" panel offers. The workflow has the last word on kits and teams.
bool CanDelete(const std::shared_ptr<SavedataTeam>& team);
bool CanDelete(const std::shared_ptr<SavedataKit>& kit);
bool CanDelete(const std::shared_ptr<SavedataCustomBundle>& bundle);
bool CanDelete(const std::shared_ptr<SavedataCustom>& custom);
bool CanDuplicate(const std::shared_ptr<SavedataCustomBundle>& bundle);
bool CanDuplicate(const std::shared_ptr<SavedataCustom>& custom);

}  // namespace ostrel
