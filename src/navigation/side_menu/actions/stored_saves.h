#pragma once
#include <memory>

// While a question is open, the cloud may bring a newer record of a save, or take it away. So every action looks its
// save up again, and asks again whether it is allowed.
namespace ostrel {

class ICloudSave;
class SavedataCustom;
class SavedataCustomBundle;
class SavedataKit;
class SavedataTeam;

// The record that has this one's ID now; nothing when it has been deleted.
std::shared_ptr<SavedataTeam> AsStored(const std::shared_ptr<SavedataTeam>& team);
std::shared_ptr<SavedataKit> AsStored(const std::shared_ptr<SavedataKit>& kit);
std::shared_ptr<SavedataCustomBundle> AsStored(const std::shared_ptr<SavedataCustomBundle>& bundle);

// A design, as it can be found again: one whose bundle has been replaced no longer knows where it belongs.
struct CustomInBundle {
    std::shared_ptr<SavedataCustomBundle> bundle;
    std::shared_ptr<SavedataCustom> custom;
};
std::shared_ptr<SavedataCustom> AsStored(const CustomInBundle& design);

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
