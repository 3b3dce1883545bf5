#include "central/storage/old_saves/save_data_adapter_legacy.h"

#include <set>

#include "central/storage/save_data_adapter_club_shop.h"
#include "central/storage/save_pictures.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"

namespace ostrel {

namespace {

using Legacy = SaveDataAdapter_Legacy;
constexpr std::string_view kTemporaryMark = "temp_";

void Answer(const auto& action, auto&&... values) {
    if (action) action(std::forward<decltype(values)>(values)...);
}

Legacy::NameAction WithoutName(Legacy::Action action) {
    return [action](const std::string&) { Answer(action); };
}

// Setups and customs of that time name their logos in the same four fields.
bool IsLogoOf(const auto& design, const std::string& name) {
    const std::string stem = engine::FileStem(name);
    return engine::Contains(design.ShirtLoghiTexFilename, stem) ||
           std::ranges::count(design.ShirtLogoFilenames, name) ||
           engine::Contains(design.ShortsLoghiTexFilename, stem) ||
           std::ranges::count(design.ShortsLogoFilenames, name);
}

// The oldest records hold whole paths, and list not all of their files. What is not listed is neither offered as a
// logo nor taken along by the conversion.
void ListAllFiles(SavedataTeam& team) {
    team.Logo = engine::FileName(team.Logo);
    team.UpdateRelatedFileInfos(false);
    for (const auto& setup : team.Setups) {
        setup->ReplaceScreenshotsPathWithFilenames();
        setup->UpdateRelatedFileInfos(false);
    }
    for (const auto& kit : team.Kits) {
        for (const auto& uniform : kit->GetAllUniforms())
            for (std::string* name : {&uniform->ScreenshotFrontFileName, &uniform->ScreenshotBackFileName})
                *name = engine::FileName(*name);
        kit->UpdateRelatedFileInfos(false);
    }
}

// One record that no folder can be named after, or that has the ID of another one, would hold back the conversion of
// all. The same file always gets the same new IDs, so that a conversion that was stopped knows what it has moved.
void GiveUsableIDs(OstrelSavedata& store) {
    std::set<std::string> taken{SaveDataAdapter_ClubShop::tempFolderName};
    const auto check = [&taken](SavedataBase& save) {
        while (!engine::IsPlainName(save.ID) || !taken.insert(save.ID).second)
            save.ID = engine::Md5Upper(save.ID + " " + std::to_string(taken.size()));
    };
    for (const auto& team : store.GetAllTeams()) {
        check(*team);
        for (const auto& setup : team->Setups) check(*setup);
        for (const auto& kit : team->Kits) {
            check(*kit);
            kit->isTempKit = false;  // it has a team
        }
    }
}

template <class Save>
void PutInto(std::vector<std::shared_ptr<Save>>& saves, const std::shared_ptr<Save>& save) {
    const auto same = std::ranges::find_if(saves, [&](const auto& other) { return other->ID == save->ID; });
    same == saves.end() ? saves.push_back(save) : void(*same = save);
}

template <class Save>
void TakeOutOf(std::vector<std::shared_ptr<Save>>& saves, const std::shared_ptr<Save>& save) {
    std::erase_if(saves, [&](const auto& other) { return other->ID == save->ID; });
}

}  // namespace

// --- the file

void Legacy::LoadSaveData(std::function<void(std::shared_ptr<OstrelSavedata>)> onSaveDataReady) {
    std::string error;
    const auto text = Files().Read(legacySavefileName);
    m_store = text ? engine::json::ReadShared<OstrelSavedata>(*text, &error) : nullptr;
    if (!m_store && LegacySaveDataExist())
        engine::LogError(std::string(legacySavefileName) + " cannot be read: " + error);
    if (m_store) {
        GiveUsableIDs(*m_store);
        for (const Team& team : m_store->GetAllTeams()) ListAllFiles(*team);
    }
    Answer(onSaveDataReady, m_store);
}

bool Legacy::WriteSaveData(const OstrelSavedata& store, Action onWritten) const {
    return Write(legacySavefileName, engine::json::Write(store), WithoutName(onWritten));
}

// The central manager changes its store only when the write has worked: the change is made in a copy.
bool Legacy::WriteLoadedStore(const std::function<void(OstrelSavedata&)>& change, Action onWritten) const {
    if (!m_store) return Refuse("Writing before loading");
    OstrelSavedata copy = engine::json::Copy(*m_store);
    change(copy);
    return WriteSaveData(copy, std::move(onWritten));
}

bool Legacy::WriteTeamData(const Team& team, Action onWritten, bool, bool) {
    return team && WriteLoadedStore([&](OstrelSavedata& store) { PutInto(store.GetAllTeams(), team); }, onWritten);
}

bool Legacy::WriteKitData(const Kit& kit, const Team& team, Action onWritten, bool, bool) {
    if (!kit || !team || !m_store || !m_store->GetTeamByID(team->ID)) return Refuse("A kit without a team");
    return WriteLoadedStore([&](OstrelSavedata& store) { PutInto(store.GetTeamByID(team->ID)->Kits, kit); }, onWritten);
}

bool Legacy::WriteSetupData(const Setup& setup, const Team& team, Action onWritten, bool, bool) {
    if (!setup || !team || !m_store || !m_store->GetTeamByID(team->ID)) return Refuse("A setup without a team");
    return WriteLoadedStore([&](OstrelSavedata& store) { PutInto(store.GetTeamByID(team->ID)->Setups, setup); },
                            onWritten);
}

void Legacy::DeleteTeamData(const Team& team, Action onDeleted, const std::string&) {
    if (team) WriteLoadedStore([&](OstrelSavedata& store) { TakeOutOf(store.GetAllTeams(), team); }, onDeleted);
}

void Legacy::DeleteKitData(const Kit& kit, const Team& team, Action onDeleted) {
    const auto remove = [&](OstrelSavedata& store) {
        if (const Team stored = store.GetTeamByID(team->ID)) TakeOutOf(stored->Kits, kit);
    };
    if (kit && team) WriteLoadedStore(remove, onDeleted);
}

void Legacy::DeleteSetupData(const Setup& setup, const Team& team, Action onDeleted) {
    const auto remove = [&](OstrelSavedata& store) {
        if (const Team stored = store.GetTeamByID(team->ID)) TakeOutOf(stored->Setups, setup);
    };
    if (setup && team) WriteLoadedStore(remove, onDeleted);
}

bool Legacy::MoveAllSavedataToFolder(const std::string& folderName) {
    std::string backup = engine::JoinPath(_baseFolderPath, folderName);
    for (int number = 1; engine::FolderExists(backup); ++number)
        backup = engine::JoinPath(_baseFolderPath, folderName + "_" + std::to_string(number));
    const auto move = [&](const std::string& path) {
        const engine::FileResult moved = engine::MoveFile(path, engine::JoinPath(backup, engine::FileName(path)));
        if (!moved) engine::LogError(moved.message);
        return moved;
    };
    // The file first: as long as it is here, it may be used again, and needs its pictures.
    if (!move(Files().PathTo(legacySavefileName)) && LegacySaveDataExist()) return false;
    CleanAllTempFiles({});
    for (const std::string& path : engine::ListFiles(_baseFolderPath, "*.png")) (void)move(path);
    return true;
}

// --- one folder for all

std::string Legacy::PathToTeam(const Team&, bool) {
    return _baseFolderPath;
}
std::string Legacy::PathToSetup(const Setup&, const Team&, bool) {
    return _baseFolderPath;
}
std::string Legacy::PathToKit(const Kit&, const Team&, bool) {
    return _baseFolderPath;
}
std::string Legacy::GetImagePath(const std::string&, const std::string&, Enums::CloudSaveType,
                                 const std::string& filename) {
    return engine::SafeJoin(_baseFolderPath, filename).value_or("");
}

void Legacy::GetSaveDirectoryFileInfos(const std::string& searchPattern,
                                       std::function<void(std::vector<FileEntry>)> onListed) {
    std::vector<FileEntry> entries;
    for (const std::string& path : engine::ListFiles(_baseFolderPath, searchPattern))
        entries.push_back({path, engine::FileName(path)});
    Answer(onListed, std::move(entries));
}

// --- writing pictures

bool Legacy::Write(const std::string& filename, const std::string& bytes, const NameAction& onWritten) const {
    if (!Files().Write(filename, bytes, SaveFolder::IfExists::Replace)) return false;
    Answer(onWritten, Files().PathTo(filename));
    return true;
}

bool Legacy::Copy(const std::string& filename, const std::string& newFilename, bool replaces,
                  const NameAction& onCopied) const {
    const auto bytes = Files().Read(!replaces && Files().Has(newFilename) ? newFilename : filename);
    if (!bytes) engine::LogError("There is no file " + filename + " to copy");
    return bytes && Write(newFilename, *bytes, onCopied);
}

bool Legacy::SaveTeamLogo(const Team&, const std::string& filename, const std::string& bytes, Action onSaved) {
    return Write(filename, bytes, WithoutName(onSaved));
}
bool Legacy::SaveSetupScreenshot(const Custom&, const Team&, const std::string& filename, const std::string& bytes,
                                 NameAction onWritten) {
    return Write(filename, bytes, onWritten);
}
bool Legacy::SaveLogoKit(const Kit&, const Team&, const std::string& filename, const std::string& bytes,
                         Action onSaved) {
    if (Write(filename, bytes, WithoutName(onSaved))) return true;
    engine::LogError("Saving logo error: " + Files().PathTo(filename));
    return false;
}
bool Legacy::SaveKitProductScreenshot(const Kit&, const Team&, const std::string& filename, const std::string& bytes,
                                      NameAction onWritten) {
    return Write(filename, bytes, onWritten);
}
bool Legacy::CopyLogoToNewCustom(const Custom&, const std::string& filename, const Team&, const Custom&,
                                 const std::string& newFilename, const Team&, NameAction onCopied) {
    return Copy(filename, newFilename, true, onCopied);
}
bool Legacy::CopyLogoToKit(const Kit&, const Team&, const std::string& filename, const Kit&, const Team&,
                           const std::string& newFilename, Action onCopied) {
    return Copy(filename, newFilename, false, WithoutName(onCopied));
}
bool Legacy::CopyScreenshotToKit(const Kit&, const Team&, const std::string& filename, const Kit&, const Team&,
                                 const std::string& newFilename, Action onCopied) {
    if (Files().Has(filename)) return Copy(filename, newFilename, false, WithoutName(onCopied));
    Answer(onCopied);
    return true;
}

bool Legacy::RemoveTempSubstringFromSavedImage(const Kit&, const Team&, const std::string& name, NameAction onRenamed) {
    engine::Log("SaveLogoFilePermanent() imageName: " + name);
    const std::string permanent = engine::Replace(name, kTemporaryMark, "");
    if (!name.empty()) {
        const std::string path = Files().PathTo(permanent);
        if (path.empty() || !Files().Has(name) || !IsOnDisk(engine::MoveFile(Files().PathTo(name), path), path))
            return false;
    }
    Answer(onRenamed, permanent);
    return true;
}

// --- reading pictures

void Legacy::LoadTeamImage(const Team&, const std::string& filename, BytesAction onLoaded) {
    Answer(onLoaded, Files().Read(filename).value_or(""), Files().PathTo(filename));
}
void Legacy::LoadSetupLogo(const Custom&, const Team&, const std::string& filename, BytesAction onLoaded) {
    const auto bytes = Files().Read(filename);
    bytes ? Answer(onLoaded, *bytes, Files().PathTo(filename)) : engine::LogError("Load Setup Logo ERROR");
}
void Legacy::LoadKitLogo(const Kit&, const Team&, const std::string& filename, BytesAction onLoaded) {
    const auto bytes = Files().Read(filename);
    bytes ? Answer(onLoaded, *bytes, Files().PathTo(filename)) : engine::LogError("There is no logo " + filename);
}
void Legacy::LoadSetupScreenshot(const Custom&, const Team&, const std::string& filename, TextureAction onLoaded) {
    Answer(onLoaded, filename.empty() ? TexturePtr() : ToTexture(Files().Read(filename)));
}
void Legacy::LoadTextureFromFile(const Setup&, const Team& team, const std::string& filename, TextureAction onLoaded) {
    LoadSetupScreenshot({}, team, filename, std::move(onLoaded));
}
void Legacy::LoadTextureFromFile(const Kit&, const Team& team, const std::string& filename, TextureAction onLoaded) {
    LoadSetupScreenshot({}, team, filename, std::move(onLoaded));
}
bool Legacy::SetupScreenshotExist(const Setup&, const Team&, const std::string& filename) {
    return !filename.empty() && Files().Has(filename);
}

// --- deleting pictures

// Pictures are named by their content now, so two saves can name the same file.
void Legacy::DeleteUnlessShared(const std::string& filename, const std::string& ownerID,
                                const Action& onDeleted) const {
    const auto usesIt = [&](const auto& save) {
        return save->GetID() != ownerID && save->RelatedFileInfoContains(filename);
    };
    const bool isShared = m_store && (std::ranges::any_of(m_store->GetAllSaves(), usesIt) ||
                                      std::ranges::any_of(m_store->GetAllSetups(), usesIt));
    if (!isShared && filename != legacySavefileName) Files().Delete(filename);
    Answer(onDeleted);
}

void Legacy::DeleteFilesNamedAfter(const std::string& id, std::string_view pattern,
                                   const std::function<bool(const std::string&)>& mayGo,
                                   const Action& onDeleted) const {
    for (const std::string& path : engine::ListFiles(_baseFolderPath, pattern)) {
        const std::string name = engine::FileName(path);
        if (!id.empty() && name != legacySavefileName && engine::Contains(name, id) && (!mayGo || mayGo(name)))
            Files().Delete(name);
    }
    Answer(onDeleted);
}

void Legacy::DeleteTeamLogo(const Team& team, const std::string& filename, Action onDeleted) {
    DeleteUnlessShared(filename, team ? team->ID : "", onDeleted);
}
void Legacy::DeleteSetupLogo(const Custom& custom, const Team&, const std::string& filename, Action onDeleted) {
    DeleteUnlessShared(filename, custom ? custom->customID : "", onDeleted);
}
void Legacy::DeleteKitLogo(const Kit& kit, const Team&, const std::string& filename, Action onDeleted) {
    DeleteUnlessShared(filename, kit ? kit->ID : "", onDeleted);
}
void Legacy::CleanAllTempFiles(Action onDeleted) {
    DeleteFilesNamedAfter(std::string(kTemporaryMark), "*", {}, onDeleted);
}
void Legacy::CleanAllKitImages(const Kit& kit, const Team&, Action onDeleted) {
    DeleteFilesNamedAfter(kit ? kit->ID : "", "*", {}, onDeleted);
}
void Legacy::CleanAllSetupImages(const Setup& setup, const Team&, Action onDeleted) {
    DeleteFilesNamedAfter(
        setup ? setup->ID : "", "*.png", [&](const std::string& name) { return !IsLogoOf(*setup, name); }, onDeleted);
}

void Legacy::CleanAllUnusedCustomImages(const Custom& custom, const Team&, Action onDeleted) {
    engine::LogWarning("The single save file is deprecated");
    const auto mayGo = [&](const std::string& name) {
        if (IsLogoOf(*custom, name)) return false;
        engine::Log(Files().PathTo(name));
        return true;
    };
    DeleteFilesNamedAfter(custom ? custom->customID : "", "*.png", mayGo, onDeleted);
}

void Legacy::DeleteProductScreenshots(const Kit&, const Team&, const SavedataUniform& uniform, Action onDeleted) {
    const auto announce = [this](const std::string& name) {
        engine::Log("DeleteProductScreenshots() FOUND FILE: " + Files().PathTo(name));
        return true;
    };
    DeleteFilesNamedAfter(uniform.ID, "*screenshot*", announce, onDeleted);
}

// --- what this layout has no place for

bool Legacy::Refuse(const char* operation) const {
    return IsOnDisk({engine::FileError::Refused, std::string(operation) + " is not possible in the single save file"},
                    _baseFolderPath);
}

bool Legacy::WriteCustomBundleData(const CustomBundle&, const Team&, Action, bool, bool) {
    return Refuse(__func__);
}
void Legacy::DeleteCustomBundleData(const CustomBundle&, const Team&, Action) {
    Refuse(__func__);
}
void Legacy::DeleteBundleLogo(const CustomBundle&, const Team&, const std::string&, Action) {
    Refuse(__func__);
}
bool Legacy::SaveLogoSetup(const Custom&, const Team&, const std::string&, const std::string&, Action) {
    return Refuse(__func__);
}
bool Legacy::CopyFileToKit(const std::string&, const Kit&, const Team&, const std::string&, Action) {
    return Refuse(__func__);
}
bool Legacy::SaveTeamImageFromCloudSync(const std::string&, const std::string&, const std::string&, Action) {
    return Refuse(__func__);
}
bool Legacy::SaveKitImageFromCloudSync(const std::string&, const std::string&, const std::string&, const std::string&,
                                       Action) {
    return Refuse(__func__);
}
bool Legacy::SaveCustomBundleImageFromCloudSync(const std::string&, const std::string&, const std::string&,
                                                const std::string&, Action) {
    return Refuse(__func__);
}

// Questions about them are answered as for something that is not there.
std::string Legacy::PathToCustomBundle(const CustomBundle&, const Team&, bool) {
    return {};
}
std::string Legacy::GetTempImagePath(const std::string&, Enums::CloudSaveType) {
    return {};
}
bool Legacy::AllRelatedFilesExist(const ICloudSave&, const std::string&) {
    return false;
}
bool Legacy::CustomScreenshotExist(const Custom&, const Team&, const std::string&) {
    return false;
}
void Legacy::LoadTextureFromFile(const Custom&, const Team&, const std::string&, TextureAction onLoaded) {
    Answer(onLoaded, TexturePtr());
}
void Legacy::LoadFileFromCustomBundle(const CustomBundle&, const Team&, const std::string&, BytesAction onLoaded) {
    Answer(onLoaded, "", "");
}

}  // namespace ostrel
