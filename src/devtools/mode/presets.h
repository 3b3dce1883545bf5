#pragma once
#include "savedata/savedata_team.h"

// Frozen copies of saves, outside of every user's folder, to put the same test data into any team again and again.
namespace ostrel {

class SavedataCustom;

// Each answers whether the whole preset is there; else nothing of it is, and the log says why.
bool CreateKitPreset(const std::shared_ptr<SavedataKit>& kit);                       // under a new ID
bool CreateCustomBundlePreset(const std::shared_ptr<SavedataCustomBundle>& bundle);  // one for each bundle
bool CreateCustomPreset(const SavedataCustom& custom);             // its bundle's, with this design alone
bool CreateTeamPreset(const std::shared_ptr<SavedataTeam>& team);  // replaces an earlier one; never listed

struct PresetDataEntry {
    std::shared_ptr<SavedataBase> savedata;  // a kit or a custom bundle
    std::string path;
};
enum class PresetPlace { Local, Shared };  // shared ones lie beside the installation, put there by hand
std::vector<PresetDataEntry> ListKitPresets(PresetPlace place);
std::vector<PresetDataEntry> ListCustomBundlePresets(PresetPlace place);
void ViewPreset(const SavedataBase& record);  // its local folder, where there is one

// A new kit of the signed-in shop. Nothing when it could not be made whole.
std::shared_ptr<SavedataKit> CopyKitPresetToTeam(const SavedataKit& preset, const std::string& path,
                                                 const std::shared_ptr<SavedataTeam>& team);

}  // namespace ostrel
