/*
 * Copies the folders of saves into preset folders, lists what lies there, and turns a kit preset
 * back into a kit of a team. A kit or bundle preset is a folder named by an ID, with a JSON record
 * of the same name inside; CreateChangedPreset and ViewPreset find them by that ID. Creation goes
 * through LocalPreset and CopyIntoPreset, with CreateChangedPreset around the copy where the
 * record must differ from its source. Failed file operations are logged on the way, so callers
 * need only the answer.
 */
#include "devtools/mode/presets.h"

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/store_edit.h"
#include "central/storage/whole_folders.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"

namespace ostrel {
namespace {

using engine::JoinPath;

constexpr const char *kitFolder = "Kits", *customFolder = "CustomBundles", *teamFolder = "Teams";

// Shared presets lie two levels above the shipped folder: with /apps/one/data, the shared kits are
// in /apps/SharedPresets/Kits.
std::string PresetFolder(PresetPlace place, const char* kind) {
    if (place == PresetPlace::Local)
        return JoinPath(JoinPath(engine::Application::Current().FilesFolder(), "EditorTools/Presets"), kind);
    return JoinPath(JoinPath(engine::FileFolder(engine::FileFolder(engine::ShippedFolder())), "SharedPresets"), kind);
}

// The ID becomes a folder name, so one that SafeJoin refuses gives no path, and callers must test
// for that before they use it.
std::optional<std::string> LocalPreset(const char* kind, const std::string& id) {
    const auto path = engine::SafeJoin(PresetFolder(PresetPlace::Local, kind), id);
    if (!path) engine::LogError("\"" + id + "\" is no name for the folder of a preset");
    return path;
}

// Where the answer is ignored, as after a clean-up, the call is there for the log alone.
bool Succeeded(const engine::FileResult& result) {
    if (!result) engine::LogError(result.message);
    return bool(result);
}

// No path answers false, a path without a folder true, and an existing folder false, so an earlier
// preset is never overwritten through this check.
bool IsNewPreset(const std::optional<std::string>& path) {
    if (!path || !engine::FolderExists(*path)) return path.has_value();
    engine::Log("La brochure esiste già tra i preset");
    return false;
}

bool CopyIntoPreset(const std::string& source, const std::string& preset) {
    if (!engine::FolderExists(source)) {
        engine::LogError("ERROR COPYING FOLDERS: source folder does not exist.");
        return false;
    }
    // The folder that holds the presets may not exist before the first one, so it is made before
    // the copy.
    const std::string owner = engine::FileFolder(preset);
    return Succeeded(engine::MakeFolder(owner)) && Succeeded(ReplaceFolderByCopying(owner, source, preset));
}

// Makes a copy, and then changes its record, which keeps or changes its ID.
template <class Record>
bool CreateChangedPreset(const std::string& source, const std::string& preset, std::function<void(Record&)> change) {
    if (!CopyIntoPreset(source, preset)) return false;
    // The copied record still bears the ID of its source, which is also the name of the preset's
    // folder at this point.
    const std::string oldFile = JoinPath(preset, engine::FileName(preset) + ".json");
    const auto record = engine::json::ReadShared<Record>(engine::ReadFileOrEmpty(oldFile));
    if (record)
        change(*record);
    else
        engine::LogWarning("The record in " + preset + " cannot be read");
    // The file name follows the ID after the change. An unreadable record gives no file name,
    // which makes the preset count as not whole.
    const auto file = record ? engine::SafeJoin(preset, record->ID + ".json") : std::nullopt;
    // The new file is written before the old one goes. When the ID was kept, both are the same
    // file, and deleting it would lose the record just written.
    const bool isWhole = file && Succeeded(engine::WriteFileAtomically(*file, engine::json::Write(*record))) &&
                         (*file == oldFile || Succeeded(engine::DeleteFile(oldFile)));
    // A half-changed copy must not stay: it would be listed, and its folder would make IsNewPreset
    // refuse the next attempt.
    if (!isWhole) Succeeded(DeleteWholeFolder(engine::FileFolder(preset), preset));
    return isWhole;
}

std::string FolderOfBundle(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    GameplayManager& central = *GameplayManager::Self();
    return central.CurrentActiveSavedataAdapter->PathToCustomBundle(
        bundle, central.CurrentSavedata().GetTeamByCustomBundleID(bundle->ID), false);
}

struct WordsOfKind {
    const char *one, *many, *record;
};

// One bad folder does not end the listing: it is logged and passed over, and the others still
// appear.
template <class Record>
std::vector<PresetDataEntry> ListPresets(const std::string& folder, const WordsOfKind& words) {
    (void)engine::MakeFolder(folder);  // to show where they go; an installation may not be writable
    std::vector<PresetDataEntry> presets;
    for (const std::string& path : engine::ListFolders(folder)) {
        const std::vector<std::string> files = engine::ListFiles(path, "*.json");
        if (files.empty()) {
            engine::LogWarning(
                engine::Format("Nessun file JSON trovato nella cartella {0} per {1}.", path, words.many));
            continue;
        }
        // Just the first JSON file found is read, so a preset folder should hold its record and no
        // other JSON file.
        const engine::FileBytes text = engine::ReadFile(files.front());
        if (!text)
            engine::LogError(
                engine::Format("Errore nel caricamento di {0} dalla cartella {1}: {2}", words.one, path, text.message));
        else if (const auto record = engine::json::ReadShared<Record>(text.bytes))
            presets.push_back({record, path});
        else
            engine::LogWarning(
                engine::Format("File JSON in {0} non è stato convertito in un oggetto {1}.", path, words.record));
    }
    return presets;
}

}  // namespace

// The folder is first named by the kit's own ID and at the end by the new one. After a success the
// kit's own ID is free again, so the same kit can become a preset more than once.
bool CreateKitPreset(const std::shared_ptr<SavedataKit>& kit) {
    GameplayManager& central = *GameplayManager::Self();
    const auto preset = LocalPreset(kitFolder, kit->ID);
    const std::string newID = engine::NewGuid();
    const std::string source =
        central.CurrentActiveSavedataAdapter->PathToKit(kit, central.CurrentSavedata().GetTeamByKitID(kit->ID), false);
    if (!IsNewPreset(preset) ||
        !CreateChangedPreset<SavedataKit>(source, *preset, [&](SavedataKit& copy) { copy.ID = newID; }))
        return false;
    // CreateChangedPreset has already written the record as newID.json; the folder has to follow,
    // as ViewPreset looks for a folder named by the record's ID.
    const std::string owner = engine::FileFolder(*preset), renamed = JoinPath(owner, newID);
    if (Succeeded(engine::MoveFolder(owner, *preset, renamed))) return engine::Log(renamed), true;
    // Without the move, folder and record would bear different IDs, so the copy is given up.
    Succeeded(DeleteWholeFolder(owner, *preset));
    return false;
}

bool CreateCustomBundlePreset(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    const auto preset = LocalPreset(customFolder, bundle->ID);
    return IsNewPreset(preset) && CopyIntoPreset(FolderOfBundle(bundle), *preset);
}

bool CreateCustomPreset(const SavedataCustom& custom) {
    const auto bundle = custom.GetBundle();
    const auto preset = LocalPreset(customFolder, bundle->ID);
    // Works on the record read from the copy, so the bundle in use keeps all its designs. The file
    // infos are brought up to date after the other designs are gone.
    const auto keepOne = [&](SavedataCustomBundle& copy) {
        std::erase_if(copy.Customs, [&](const auto& each) { return each->customID != custom.customID; });
        copy.UpdateRelatedFileInfos(false);
    };
    // The folder bears the bundle's ID, as in CreateCustomBundlePreset: a preset of the whole
    // bundle and one of a single design exclude each other, and the first one made stays.
    return IsNewPreset(preset) && CreateChangedPreset<SavedataCustomBundle>(FolderOfBundle(bundle), *preset, keepOne);
}

bool CreateTeamPreset(const std::shared_ptr<SavedataTeam>& team) {
    const auto preset = LocalPreset(teamFolder, team->ID);
    return preset &&
           CopyIntoPreset(GameplayManager::Self()->CurrentActiveSavedataAdapter->PathToTeam(team, false), *preset);
}

std::vector<PresetDataEntry> ListKitPresets(PresetPlace place) {
    return ListPresets<SavedataKit>(PresetFolder(place, kitFolder), {"Kit", "Kits", "SavedataKit"});
}

std::vector<PresetDataEntry> ListCustomBundlePresets(PresetPlace place) {
    const auto presets = ListPresets<SavedataCustomBundle>(PresetFolder(place, customFolder),
                                                           {"Custom Bundle", "Custom Bundles", "SavedataCustomBundle"});
    // The cast holds because ListPresets was asked for this record type alone. The designs are
    // linked here, before a caller sees the records.
    for (const PresetDataEntry& preset : presets) static_cast<SavedataCustomBundle&>(*preset.savedata).LinkCustoms();
    return presets;
}

// Whatever is not a kit is looked up among the custom bundles. A shared preset without a local
// folder of the same ID opens nothing.
void ViewPreset(const SavedataBase& record) {
    const auto path =
        LocalPreset(record.GetCloudSaveType() == Enums::CloudSaveType::KIT ? kitFolder : customFolder, record.ID);
    if (path && engine::FolderExists(*path)) engine::Application::Current().GetBrowser().Open(*path);
}

std::shared_ptr<SavedataKit> CopyKitPresetToTeam(const SavedataKit& preset, const std::string& path,
                                                 const std::shared_ptr<SavedataTeam>& team) {
    GameplayManager& central = *GameplayManager::Self();
    const auto kit = preset.CreateNewKitDuplicate(true);
    // The copy starts without the code and the fingerprints of the preset, which belong to the
    // save it was made from.
    kit->Code = SavedataBase::kNoCode;
    kit->CodeFormatted = kit->FingerPrint = kit->LastSyncFingerprint = std::string();
    if (const auto* accounts = OstrelUserManager::Self())
        kit->SetOwnerUserID(accounts->GetCurrentUserData()->StoreID, true);
    team->AddKit(kit);  // its files go into the team's folder
    const auto copyFile = [&](const auto& file) {
        const auto source = engine::SafeJoin(path, file->FileName);
        if (source && engine::FileExists(*source)) return central.CopyFileToKit(*source, kit, file->FileName);
        engine::LogError("The preset in " + path + " has no file \"" + file->FileName + "\"");
        return false;
    };
    // Copying stops at the first file that fails, and the kit is stored only once all files are
    // there. A preset that names no files goes straight to storing.
    if (std::ranges::all_of(preset.RelatedFileInfos, copyFile) && StoreEdit(kit)) return kit;
    // Undoes AddKit and the files copied so far, so the team is not left with an incomplete kit.
    central.CurrentActiveSavedataAdapter->DeleteKitData(kit, team, {});
    team->RemoveKit(kit);
    return nullptr;
}

}  // namespace ostrel
