#include "central/manager/gameplay_manager.h"
#include "central/storage/save_data_adapter_club_shop.h"
#include "central/storage/save_folder.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"

namespace ostrel {

// --- for the records themselves

std::string GameplayManager::PathToFile(const ICloudSave& save, const std::string& fileName) {
    ISaveDataAdapter& layout = *CurrentActiveSavedataAdapter;
    const auto* kit = dynamic_cast<const SavedataKit*>(&save);
    const Team team = CurrentSavedata().GetTeamBySaveID(save.GetID());
    if ((kit && kit->isTempKit) || !team) return layout.GetTempImagePath(fileName, save.GetCloudSaveType());
    return layout.GetImagePath(save.GetID(), team->ID, save.GetCloudSaveType(), fileName);
}

ISaveFolders::File GameplayManager::ReadFile(const ICloudSave& save, const std::string& fileName) {
    File file{PathToFile(save, fileName), {}};
    if (!file.path.empty()) file.bytes = engine::ReadFileOrEmpty(file.path);
    if (file.bytes.empty())
        engine::LogError(GetCurrentUTCTimeLogFormat() + " - File not found \"" + fileName + "\" in " +
                         engine::MemberName(save.GetCloudSaveType()) + " " + save.GetID());
    return file;
}

bool GameplayManager::FileExists(const ICloudSave& save, const std::string& fileName) {
    const std::string path = PathToFile(save, fileName);
    return !path.empty() && engine::FileExists(path);
}

void GameplayManager::DeleteFile(const ICloudSave& save, const std::string& fileName) {
    m_filesToDelete[save.GetID()].insert(fileName);
}

void GameplayManager::DeleteFilesNoLongerUsed(const ICloudSave& save) {
    const auto found = m_filesToDelete.extract(save.GetID());
    if (found.empty()) return;
    // The old layout has one folder for all, where another save may name the same file.
    if (!std::dynamic_pointer_cast<SaveDataAdapter_ClubShop>(CurrentActiveSavedataAdapter)) return;
    for (const std::string& name : found.mapped()) {
        const std::string path = PathToFile(save, name);
        if (!path.empty() && !save.RelatedFileInfoContains(name)) SaveFolder(engine::FileFolder(path)).Delete(name);
    }
}

std::string GameplayManager::GetFilePath(const std::string& saveID, const std::string& teamID,
                                         Enums::CloudSaveType cloudSaveType, const std::string& filename) {
    if (!saveID.empty() && !teamID.empty() && !filename.empty())
        return CurrentActiveSavedataAdapter->GetImagePath(saveID, teamID, cloudSaveType, filename);
    engine::LogError("Null or empty value in arguments");
    return {};
}

void GameplayManager::CleanAllTempFiles() {
    CurrentActiveSavedataAdapter->CleanAllTempFiles({});
}

std::vector<ISaveDataAdapter::FileEntry> GameplayManager::GetSaveDirectoryFileInfos(const std::string& searchPattern) {
    std::vector<ISaveDataAdapter::FileEntry> files;
    CurrentActiveSavedataAdapter->GetSaveDirectoryFileInfos(searchPattern,
                                                            [&](auto found) { files = std::move(found); });
    return files;
}

// --- folders, for the user

static void Show(const std::string& folder) {
    if (!folder.empty()) engine::Application::Current().GetBrowser().Open(folder);
}

void GameplayManager::ShowKitInExplorer(const Kit& kit) {
    Show(CurrentActiveSavedataAdapter->PathToKit(kit, CurrentSavedata().GetTeamByKitID(kit->ID), false));
}
void GameplayManager::ShowCustomBundleInExplorer(const CustomBundle& bundle) {
    const Team team = CurrentSavedata().GetTeamByCustomBundleID(bundle->ID);
    Show(CurrentActiveSavedataAdapter->PathToCustomBundle(bundle, team, false));
}
void GameplayManager::ShowCustomInExplorer(const Custom& custom) {
    if (const CustomBundle bundle = custom->GetBundle()) ShowCustomBundleInExplorer(bundle);
}
void GameplayManager::ShowTeamInExplorer(const Team& team) {
    Show(CurrentActiveSavedataAdapter->PathToTeam(team, false));
}

}  // namespace ostrel
