#include "central/storage/save_data_adapter_club_shop.h"
#include "central/storage/services.h"
#include "central/storage/whole_folders.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/configuration/app_config.h"
#include "foundation/log_manager.h"
#include "foundation/text_catalog.h"
#include "startup/content/log_time.h"

namespace ostrel {
namespace {

void LogMissingRecord(const std::string& folder) {
    engine::LogError("The directory " + folder + " doesn't contain a JSON file named " + engine::FileName(folder) +
                     ".json");
}

// The record of a save's folder. Null when there is none that can be read: the file stays as it is.
template <class Record>
std::shared_ptr<Record> ReadRecord(const std::string& folder, const char* kind, const char* idName) {
    const std::string path = engine::JoinPath(folder, engine::FileName(folder)) + ".json";
    static std::string text;  // new memory for each file would cost as much as reading it
    const engine::FileResult file = engine::FileSystem::Current().Read(path, text);
    if (file.error == engine::FileError::Missing) {
        if (engine::FolderExists(folder) && !RemoveIfEmpty(folder)) LogMissingRecord(folder);
        return nullptr;
    }
    std::string error = file.message;
    std::shared_ptr<Record> record;
    if (file) record = engine::json::ReadShared<Record>(text, &error);
    if (record && !record->ID.empty()) return record;
    engine::LogError(LogTime() + " - SKIP " + kind + " \"" + path + "\" BECAUSE " +
                     (record ? std::string(idName) + " ID IS NULL OR EMPTY STRING" : "IT CANNOT BE READ: " + error));
    return nullptr;
}

}  // namespace

void SaveDataAdapter_ClubShop::LoadSaveData(std::function<void(std::shared_ptr<OstrelSavedata>)> onSaveDataReady) {
    std::shared_ptr<OstrelSavedata> store;
    if (!_baseFolderPath.empty()) {
        store = std::make_shared<OstrelSavedata>();
        for (const std::string& name : TidyNames(_baseFolderPath))
            if (name != tempFolderName)
                if (Team team = LoadTeam(name)) store->GetAllTeams().push_back(std::move(team));
        TidyNames(engine::JoinPath(_baseFolderPath, tempFolderName));
        CleanAllTempFiles({});
    }
    if (onSaveDataReady) onSaveDataReady(std::move(store));
}

ISaveDataAdapter::Team SaveDataAdapter_ClubShop::LoadTeam(const std::string& folderName) {
    Team team = ReadRecord<SavedataTeam>(engine::JoinPath(_baseFolderPath, folderName), "TEAM", "TEAM");
    if (!team) return RestoreTeamOfGuest(folderName);
    // The cloud knows of its deletion.
    if (team->WFStatus == WorkflowStatus::DELETED && team->Status == Enums::CloudSyncStatus::Synced) return nullptr;
    LoadKitsAndBundles(*team, folderName);
    ConvertSetups(team, folderName);
    if (LogManager::Self().LogReadSavedata)
        engine::Log(engine::Format("<color=#4EA64A>Loaded Team</color>: {0} - Setups: {1} Kits: {2} CustomBundles: {3}",
                                   team->Name, team->Setups.size(), team->Kits.size(),
                                   team->GetCustomBundles().size()));
    return team;
}

// A damaged record must not hide what lies in its team. The teams of shops come back from the cloud, where a substitute
// would replace them.
ISaveDataAdapter::Team SaveDataAdapter_ClubShop::RestoreTeamOfGuest(const std::string& folderName) {
    const bool isGuest = engine::FileName(_baseFolderPath) == AppConfig::Self().unregisteredUserDefaultName;
    if (!isGuest || !IsTeamUnreadable(folderName)) return nullptr;
    const auto team = std::make_shared<SavedataTeam>(folderName);
    team->Name = TextOf("RESTORED_TEAM");
    team->SetCloudSyncStatus(Enums::CloudSyncStatus::EditedLocally);
    LoadKitsAndBundles(*team, folderName);
    const bool isStored = WriteTeamData(team, {}, true, false);
    auto* troubles = ISaveTroubles::Find();
    if (isStored && troubles) troubles->OnTeamRestored(CountUnreadableSaves(folderName));
    return team;
}

void SaveDataAdapter_ClubShop::LoadKitsAndBundles(SavedataTeam& team, const std::string& folderName) const {
    const std::string folder = engine::JoinPath(_baseFolderPath, folderName);
    const std::string kits = engine::JoinPath(folder, allKitsFolderName);
    for (const std::string& name : TidyNames(kits)) {
        const Kit kit = ReadRecord<SavedataKit>(engine::JoinPath(kits, name), "KIT", "KIT");
        if (!kit) continue;
        kit->isTempKit = false;  // what such a kit is given lies in a folder that each load empties
        team.AddKit(kit);
    }
    const std::string bundles = engine::JoinPath(folder, allCustomBundlesFolderName);
    for (const std::string& name : TidyNames(bundles)) {
        const auto bundle = ReadRecord<SavedataCustomBundle>(engine::JoinPath(bundles, name), "KIT", "Bundle");
        if (!bundle) continue;
        bundle->LinkCustoms();
        team.AddCustomBundle(bundle);
    }
}

// A setup's folder goes only once its bundle is stored.
void SaveDataAdapter_ClubShop::ConvertSetups(const Team& team, const std::string& folderName) {
    const std::string setups = engine::JoinPath(engine::JoinPath(_baseFolderPath, folderName), allSetupsFolderName);
    bool hasConverted = false;
    for (const std::string& name : TidyNames(setups)) {
        const std::string folder = engine::JoinPath(setups, name);
        const Setup setup = ReadRecord<SavedataSetup_Legacy>(folder, "SETUP", "SETUP");
        if (!setup || PathToSetup(setup, team, false) != folder) continue;  // its files would be sought elsewhere
        if (team->ContainsCustomBundleByID(setup->ID))
            engine::Log("<color=orange> SavedataSetup " + setup->GetName(false) + " - " + setup->ID +
                        " has already been converted into a CustomBundle </color>");
        else if (!ConvertSavedataSetupLegacyToCustomBundleAndAddToTeam(setup, team))
            continue;
        DeleteDirectory(folder);
        hasConverted = true;
    }
    if (hasConverted) RemoveIfEmpty(setups);
}

void SaveDataAdapter_ClubShop::AddWhatLiesInFolder(SavedataTeam& team) const {
    SavedataTeam stored;
    LoadKitsAndBundles(stored, team.ID);
    for (const Kit& kit : stored.Kits)
        if (!team.GetKitByID(kit->ID)) team.AddKit(kit);
    for (const CustomBundle& bundle : stored.GetCustomBundles())
        if (!team.ContainsCustomBundleByID(bundle->ID)) team.AddCustomBundle(bundle);
}

void SaveDataAdapter_ClubShop::CleanAllTempFiles(Action onDeleteComplete) {
    if (!_baseFolderPath.empty()) {
        std::vector<std::string> files = engine::ListFiles(engine::JoinPath(_baseFolderPath, tempFolderName));
        auto* user = ILooseFiles::Find();
        for (const std::string& path : engine::ListFiles(_baseFolderPath)) {
            if (user && user->IsFileInUse(engine::FileName(path))) continue;
            if (LogManager::Self().LogDeleteTempFiles)
                engine::Log("<color=orange>5.7</color> - Delete temp file: " + path);
            files.push_back(path);
        }
        for (const std::string& path : files)
            if (const engine::FileResult deleted = engine::DeleteFile(path); !deleted)
                engine::LogError(deleted.message);
    }
    if (onDeleteComplete) onDeleteComplete();
}

std::string SaveDataAdapter_ClubShop::GetJSONFilePathFromFolderPath(const std::string& folderPath) const {
    std::string path = engine::JoinPath(folderPath, engine::FileName(folderPath)) + ".json";
    if (engine::FileExists(path)) return path;
    LogMissingRecord(folderPath);
    return {};
}

std::vector<std::string> SaveDataAdapter_ClubShop::GetAllValidTeamFolderPaths() const {
    std::vector<std::string> folders = engine::ListFolders(_baseFolderPath);
    std::erase_if(folders, [this](const std::string& path) {
        return engine::FileName(path) == tempFolderName || GetJSONFilePathFromFolderPath(path).empty();
    });
    return folders;
}

std::vector<std::string> SaveDataAdapter_ClubShop::GetAllValidSaveFoldersInTeam(const char* kind,
                                                                                const std::string& teamID) const {
    const auto team = engine::SafeJoin(_baseFolderPath, teamID);
    if (!team || !engine::FolderExists(*team)) {
        engine::LogError("TEAM FOLDER DOESN'T EXIST");
        return {};
    }
    std::vector<std::string> folders = engine::ListFolders(engine::JoinPath(*team, kind));
    std::erase_if(folders, [this](const std::string& path) { return GetJSONFilePathFromFolderPath(path).empty(); });
    return folders;
}

std::vector<std::string> SaveDataAdapter_ClubShop::GetAllValidKitFoldersInTeam(const std::string& teamID) const {
    return GetAllValidSaveFoldersInTeam(allKitsFolderName, teamID);
}
std::vector<std::string> SaveDataAdapter_ClubShop::GetAllValidCustomBundleFoldersInTeam(
    const std::string& teamID) const {
    return GetAllValidSaveFoldersInTeam(allCustomBundlesFolderName, teamID);
}
std::vector<std::string> SaveDataAdapter_ClubShop::GetAllValidSetupFoldersInTeam(const std::string& teamID) const {
    return GetAllValidSaveFoldersInTeam(allSetupsFolderName, teamID);
}

void SaveDataAdapter_ClubShop::GetSaveDirectoryFileInfos(
    const std::string& searchPattern, std::function<void(std::vector<FileEntry>)> onFileInfoListReady) {
    std::vector<FileEntry> entries;
    if (!_baseFolderPath.empty())
        for (const std::string& path : engine::ListFilesBelow(_baseFolderPath, searchPattern))
            entries.push_back({path, engine::FileName(path)});
    if (onFileInfoListReady) onFileInfoListReady(std::move(entries));
}

}  // namespace ostrel
