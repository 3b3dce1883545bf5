#include "central/storage/design_pictures.h"
#include "central/storage/own_names.h"
#include "central/storage/save_data_adapter_club_shop.h"
#include "central/storage/save_folder.h"
#include "central/storage/services.h"
#include "central/storage/whole_folders.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "foundation/log_manager.h"

namespace ostrel {
namespace {

// What decides whether a load takes a record.
struct RecordHead {
    std::string ID;
    WorkflowStatus WFStatus = WorkflowStatus::DEFAULT;
    Enums::CloudSyncStatus Status = Enums::CloudSyncStatus::Disabled;
    JSON_FIELDS(ID, WFStatus, Status)
    bool IsDeletedEverywhere() const {
        return WFStatus == WorkflowStatus::DELETED && Status == Enums::CloudSyncStatus::Synced;
    }
};

enum class Present { Missing, Unreadable, Skipped, Loaded };

Present LookAtRecord(const engine::FileBytes& file) {
    if (file.error == engine::FileError::Missing) return Present::Missing;
    const auto head = file ? engine::json::Read<RecordHead>(file.bytes) : std::nullopt;
    if (!head || head->ID.empty()) return Present::Unreadable;
    return head->IsDeletedEverywhere() ? Present::Skipped : Present::Loaded;
}

// Perhaps somebody can still make sense of it.
engine::FileResult KeepUnreadable(const std::string& path, const engine::FileBytes& file) {
    for (int number = 1;; ++number) {
        const std::string kept =
            path + std::string(own_names::unreadableMark) + (number > 1 ? "." + std::to_string(number) : "");
        if (engine::FileSystem::Current().Look(kept).kind == engine::FileKind::Missing) {
            engine::FileResult copied = engine::CopyFile(path, kept, engine::IfExists::Refuse);
            return copied ? copied : engine::MoveFile(path, kept, engine::IfExists::Refuse);
        }
        if (file && engine::ReadFile(kept).bytes == file.bytes) return {};
    }
}

void Stamp(SavedataBase& record) {
    auto* owner = ISaveOwner::Find();
    auto& device = engine::Application::Current();
    record.UpdateCloudSaveInfo(owner ? owner->GetModificationUser() : std::string(), device.DeviceId(),
                               device.deviceName);
}

// The record is safe at once. With its fingerprint it is written again, some frames later.
bool WriteRecords(SavedataBase& record, bool updateCloudMetaInfo, bool calculateFingerprints,
                  std::function<bool()> write, ISaveDataAdapter::Action onWritten) {
    if (updateCloudMetaInfo) Stamp(record);
    auto* troubles = ISaveTroubles::Find();
    const bool isWritten = (!troubles || troubles->WriteFilesOf(record)) && write();
    if (troubles) troubles->OnRecord(record, isWritten);
    if (!isWritten) return false;
    if (!onWritten) onWritten = [] {};
    if (!calculateFingerprints) {
        onWritten();
        return true;
    }
    record.CalculateFingerprint([write, onWritten] {
        if (write()) onWritten();
    });
    return true;
}

}  // namespace

bool SaveDataAdapter_ClubShop::WriteRecord(const std::string& folder, const std::string& id,
                                           const std::string& text) const {
    // Loose in the base folder, where the path of a save without a team leads, the next load would delete it.
    if (folder.empty() || folder == _baseFolderPath || !own_names::IsUsableID(id))
        return IsOnDisk({engine::FileError::Refused, "no folder for the save \"" + id + "\""}, folder);
    const std::string path = engine::JoinPath(folder, id + ".json");
    const engine::FileBytes present = engine::ReadFile(path);
    if (LookAtRecord(present) == Present::Unreadable && !IsOnDisk(KeepUnreadable(path, present), path)) return false;
    return IsOnDisk(engine::WriteFileAtomically(path, text), path);
}

bool SaveDataAdapter_ClubShop::IsTeamUnreadable(const std::string& teamID) const {
    const auto folder = engine::SafeJoin(_baseFolderPath, teamID);
    return folder && LookAtRecord(engine::ReadFile(engine::JoinPath(*folder, teamID + ".json"))) == Present::Unreadable;
}

int SaveDataAdapter_ClubShop::CountUnreadableSaves(const std::string& teamID) const {
    int count = 0;
    for (const char* kind : {allKitsFolderName, allCustomBundlesFolderName})
        for (const std::string& folder : engine::ListFolders(engine::JoinPath(_baseFolderPath, teamID + "/" + kind)))
            count += LookAtRecord(engine::ReadFile(engine::JoinPath(folder, engine::FileName(folder) + ".json"))) ==
                     Present::Unreadable;
    return count;
}

// The closures hold a copy of the layout: another user may be at work when a fingerprint is ready.
bool SaveDataAdapter_ClubShop::WriteTeamData(const Team& team, Action onTeamDataWritten, bool updateCloudMetaInfo,
                                             bool calculateFingerprints) {
    if (!team) return false;
    const auto write = [layout = *this, team]() mutable {
        const std::string folder = layout.PathToTeam(team, true);
        const bool isLoaded =
            LookAtRecord(engine::ReadFile(engine::JoinPath(folder, team->ID + ".json"))) == Present::Loaded;
        const std::string text = engine::json::Write(*team->CloneTeamDataWithoutContents());
        if (!layout.WriteRecord(folder, team->ID, text)) return false;
        // The last load passed this folder over. What lies in it must be known before anything is written there.
        if (!isLoaded) layout.AddWhatLiesInFolder(*team);
        return true;
    };
    return WriteRecords(*team, updateCloudMetaInfo, calculateFingerprints, write, std::move(onTeamDataWritten));
}

bool SaveDataAdapter_ClubShop::WriteKitData(const Kit& kit, const Team& team, Action onKitDataWritten,
                                            bool updateCloudMetaInfo, bool calculateFingerprints) {
    if (!kit) return false;
    const auto write = [layout = *this, kit, team]() mutable {
        return layout.WriteRecord(layout.PathToKit(kit, team, true), kit->ID, engine::json::Write(*kit));
    };
    return WriteRecords(*kit, updateCloudMetaInfo, calculateFingerprints, write, std::move(onKitDataWritten));
}

bool SaveDataAdapter_ClubShop::WriteCustomBundleData(const CustomBundle& bundle, const Team& team,
                                                     Action onCustomBundleWritten, bool updateCloudMetaInfo,
                                                     bool calculateFingerprints) {
    if (!bundle) return false;
    const auto write = [layout = *this, bundle, team]() mutable {
        return layout.WriteRecord(layout.PathToCustomBundle(bundle, team, true), bundle->ID, TextToKeep(*bundle));
    };
    return WriteRecords(*bundle, updateCloudMetaInfo, calculateFingerprints, write, std::move(onCustomBundleWritten));
}

bool SaveDataAdapter_ClubShop::WriteSetupData(const Setup& setup, const Team& team, Action onSetupDataWritten,
                                              bool updateCloudMetaInfo, bool calculateFingerprints) {
    if (!setup) return false;
    const auto write = [layout = *this, setup, team]() mutable {
        return layout.WriteRecord(layout.PathToSetup(setup, team, true), setup->ID, engine::json::Write(*setup));
    };
    return WriteRecords(*setup, updateCloudMetaInfo, calculateFingerprints, write, std::move(onSetupDataWritten));
}

// --- folders

void SaveDataAdapter_ClubShop::DeleteDirectory(const std::string& path) const {
    if (LogManager::Self().LogDeleteSetupLegacyFolder)
        engine::Log(engine::Format("Delete Directory: {0} - recursively: {1}", path, true));
    if (const engine::FileResult deleted = DeleteWholeFolder(_baseFolderPath, path); !deleted)
        engine::LogError(deleted.message);
}

void SaveDataAdapter_ClubShop::DeleteTeamData(const Team& team, Action onTeamDeleted,
                                              const std::string& consoleMessage) {
    if (!engine::IsBlank(consoleMessage)) engine::LogError(consoleMessage);
    const std::string path = PathToTeam(team, false);
    if (path.empty()) return engine::LogError("Team is not present in any folder");
    DeleteDirectory(path);
    if (onTeamDeleted) onTeamDeleted();
}

void SaveDataAdapter_ClubShop::DeleteKitData(const Kit& kit, const Team& team, Action onKitDeleted) {
    const std::string path = PathToKit(kit, team, false);
    if (path.empty()) return engine::LogError("Kit is not present in any folder");
    DeleteDirectory(path);
    if (onKitDeleted) onKitDeleted();
}

void SaveDataAdapter_ClubShop::DeleteCustomBundleData(const CustomBundle& bundle, const Team& team,
                                                      Action onBundleDeleted) {
    const std::string path = PathToCustomBundle(bundle, team, false);
    if (path.empty()) return engine::LogError("Setup is not present in any folder");
    DeleteDirectory(path);
    if (onBundleDeleted) onBundleDeleted();
}

void SaveDataAdapter_ClubShop::DeleteSetupData(const Setup& setup, const Team& team, Action onSetupDeleted) {
    const std::string path = PathToSetup(setup, team, false);
    if (path.empty()) return engine::LogError("Setup is not present in any folder");
    DeleteDirectory(path);
    if (onSetupDeleted) onSetupDeleted();
}

void SaveDataAdapter_ClubShop::DeleteAllData() {
    if (_baseFolderPath.empty()) return;
    engine::Log("<color=red> DELETE ALL SAVEDATA FROM " + _baseFolderPath + "</color>");
    const engine::FileResult deleted = engine::DeleteFolder(engine::FileFolder(_baseFolderPath), _baseFolderPath);
    if (!deleted) return engine::LogError(deleted.message);
    engine::Log("<color=red> ALL SAVEDATA FROM " + _baseFolderPath + " HAS BEEN DELETED</color>");
}

bool SaveDataAdapter_ClubShop::MoveSaveFolder(const std::string& saveFolderPath, const std::string& destPath) {
    if (!engine::FolderExists(saveFolderPath)) {
        engine::LogError("ERROR MOVING FOLDERS");
        return false;
    }
    return saveFolderPath == destPath ||
           IsOnDisk(ReplaceFolderByMoving(_baseFolderPath, saveFolderPath, destPath), destPath);
}

bool SaveDataAdapter_ClubShop::CopySaveFolder(const std::string& saveFolderPath, const std::string& destPath) {
    if (!engine::FolderExists(saveFolderPath)) {
        engine::LogError("ERROR COPYING FOLDERS: source folder does not exist.");
        return false;
    }
    return saveFolderPath == destPath ||
           IsOnDisk(ReplaceFolderByCopying(_baseFolderPath, saveFolderPath, destPath), destPath);
}

}  // namespace ostrel
