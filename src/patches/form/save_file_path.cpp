#include "patches/form/save_file_path.h"

#include "central/manager/gameplay_manager.h"

namespace ostrel {

std::string TeamIDOfSave(const ICloudSave& save) {
    const auto team = GameplayManager::Self()->CurrentSavedata().GetTeamBySaveID(save.GetID());
    return team ? team->GetID() : std::string();
}

std::string PathOfSaveFile(const ICloudSave& save, const std::string& fileName) {
    if (fileName.empty()) return {};
    return GameplayManager::Self()->GetFilePath(save.GetID(), TeamIDOfSave(save), save.GetCloudSaveType(), fileName);
}

}  // namespace ostrel
