#include "central/manager/save_file_path.h"

#include "central/manager/gameplay_manager.h"

namespace ostrel {

std::string TeamIDOfSave(const ICloudSave& save) {
    const auto team = GameplayManager::Self()->CurrentSavedata().GetTeamBySaveID(save.GetID());
    return team ? team->GetID() : std::string();
}

std::string PathOfSaveFile(const ICloudSave& save, const std::string& fileName) {
    const std::string teamID = TeamIDOfSave(save);
    if (fileName.empty() || teamID.empty()) return {};
    return GameplayManager::Self()->GetFilePath(save.GetID(), teamID, save.GetCloudSaveType(), fileName);
}

}  // namespace ostrel
