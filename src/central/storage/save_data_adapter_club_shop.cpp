#include "central/storage/save_data_adapter_club_shop.h"

#include <filesystem>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "foundation/configuration/app_config.h"

namespace ostrel {
namespace {

std::string Comparable(const std::string& path) {
    std::error_code error;
    return (std::filesystem::weakly_canonical(std::filesystem::absolute(path, error), error) / "").string();
}

// Folders of all users lie in a save root, and the program's own files beside them: a load would wipe those.
bool HoldsSaveRoots(const std::string& path) {
    const std::string files = engine::Application::Current().FilesFolder();
    const std::string folder = Comparable(path);
    return Comparable(files).starts_with(folder) ||
           folder == Comparable(engine::JoinPath(files, AppConfig::Self().stagingEnvBaseFolderName)) ||
           folder == Comparable(engine::JoinPath(files, AppConfig::Self().devEnvBaseFolderName));
}

std::string Made(std::string folder) {
    // Whoever writes there tells the user.
    if (const engine::FileResult made = engine::MakeFolder(folder); !made) engine::LogError(made.message);
    return folder;
}

}  // namespace

SaveDataAdapter_ClubShop::SaveDataAdapter_ClubShop(const std::string& baseFolderPath) : SaveDataAdapter_Base({}) {
    SaveDataAdapter_ClubShop::SetBaseFolder(baseFolderPath);
}

void SaveDataAdapter_ClubShop::SetBaseFolder(const std::string& destinationFolderPath) {
    _baseFolderPath.clear();
    if (destinationFolderPath.empty() || HoldsSaveRoots(destinationFolderPath))
        return engine::LogError("Not a folder for the saves of one user: \"" + destinationFolderPath + "\"");
    _baseFolderPath = destinationFolderPath;
    if (engine::FolderExists(_baseFolderPath)) return;
    engine::Log("Create Directory: " + _baseFolderPath);
    Made(_baseFolderPath);
}

std::string SaveDataAdapter_ClubShop::PathToTemp() const {
    return _baseFolderPath.empty() ? std::string() : Made(engine::JoinPath(_baseFolderPath, tempFolderName));
}

std::string SaveDataAdapter_ClubShop::PathToTeam(const std::string& teamID, bool createFolders) {
    if (_baseFolderPath.empty() || !own_names::IsUsableID(teamID)) return {};
    std::string path = engine::JoinPath(_baseFolderPath, teamID);
    return createFolders ? Made(std::move(path)) : path;
}

std::string SaveDataAdapter_ClubShop::PathToTeam(const Team& team, bool createFolders) {
    return team ? PathToTeam(team->ID, createFolders) : std::string();
}

std::string SaveDataAdapter_ClubShop::PathToSave(const char* kind, const std::string& saveID, const std::string& teamID,
                                                 bool createFolders) {
    const std::string team = PathToTeam(teamID, false);
    if (team.empty() || !own_names::IsUsableID(saveID)) return {};
    std::string path = engine::JoinPath(engine::JoinPath(team, kind), saveID);
    return createFolders ? Made(std::move(path)) : path;
}

std::string SaveDataAdapter_ClubShop::PathToKit(const std::string& kitID, const std::string& teamID,
                                                bool createFolders) {
    return PathToSave(allKitsFolderName, kitID, teamID, createFolders);
}

std::string SaveDataAdapter_ClubShop::PathToCustomBundle(const std::string& bundleID, const std::string& teamID,
                                                         bool createFolders) {
    return PathToSave(allCustomBundlesFolderName, bundleID, teamID, createFolders);
}

std::string SaveDataAdapter_ClubShop::PathToKit(const Kit& kit, const Team& team, bool createFolders) {
    if (!kit) {
        engine::LogError("NULL kit");
        return {};
    }
    if (kit->isTempKit) return PathToTemp();
    if (!team) {
        engine::LogError("Kit not TEMP but NULL team");
        return _baseFolderPath;
    }
    return PathToKit(kit->ID, team->ID, createFolders);
}

std::string SaveDataAdapter_ClubShop::PathToCustomBundle(const CustomBundle& bundle, const Team& team,
                                                         bool createFolders) {
    if (!bundle) {
        engine::Log("NULL CustomBundle");
        return {};
    }
    if (bundle->ID.empty()) {
        engine::LogError("Temp customBundle? Non dovrebbero esistere");
        return {};
    }
    // Images of a bundle that no team has yet lie loose until the next load.
    return team ? PathToCustomBundle(bundle->ID, team->ID, createFolders) : _baseFolderPath;
}

SaveFolder SaveDataAdapter_ClubShop::FolderOfBundle(const Custom& custom, const Team& team) {
    return SaveFolder(PathToCustomBundle(custom ? custom->GetBundle() : nullptr, team, false));
}

std::string SaveDataAdapter_ClubShop::PathToSetup(const Setup& setup, const Team& team, bool createFolders) {
    if (!setup) {
        engine::LogError("NULL setup");
        return {};
    }
    if (setup->ID.empty()) return PathToTemp();
    if (!team) {
        engine::LogError("SETUP is not TEMP but NULL Team");
        return _baseFolderPath;
    }
    return PathToSave(allSetupsFolderName, setup->ID, team->ID, createFolders);
}

std::string SaveDataAdapter_ClubShop::GetImagePath(const std::string& saveID, const std::string& teamID,
                                                   Enums::CloudSaveType cloudSaveType, const std::string& filename) {
    std::string folder;
    if (cloudSaveType == Enums::CloudSaveType::KIT) folder = PathToKit(saveID, teamID, false);
    if (cloudSaveType == Enums::CloudSaveType::CUSTOMBUNDLE) folder = PathToCustomBundle(saveID, teamID, false);
    if (cloudSaveType == Enums::CloudSaveType::TEAM) folder = PathToTeam(teamID, false);
    const bool isUsable = !folder.empty() && own_names::IsUsableFile(filename, engine::FileName(folder));
    return isUsable ? engine::JoinPath(folder, filename) : std::string();
}

std::string SaveDataAdapter_ClubShop::GetTempImagePath(const std::string& filename, Enums::CloudSaveType type) {
    const std::string folder = type == Enums::CloudSaveType::CUSTOMBUNDLE ? _baseFolderPath : PathToTemp();
    return folder.empty() ? std::string() : engine::SafeJoin(folder, filename).value_or("");
}

}  // namespace ostrel
