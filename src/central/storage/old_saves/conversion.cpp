// Brings the saves of earlier versions into folders of their own. They are people's only copy: nothing old goes before
// the new has been read back, and a stop at any point leaves what the next start can finish.
#include "central/storage/old_saves/save_data_adapter_legacy.h"
#include "central/storage/save_data_adapter_club_shop.h"
#include "central/storage/whole_folders.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "foundation/log_manager.h"

namespace ostrel {

namespace {

using Folders = SaveDataAdapter_ClubShop;

std::shared_ptr<OstrelSavedata> LoadStore(ISaveDataAdapter& layout) {
    std::shared_ptr<OstrelSavedata> loaded;
    layout.LoadSaveData([&](std::shared_ptr<OstrelSavedata> store) { loaded = std::move(store); });
    return loaded;
}

// A file that was lost long ago is no reason to keep the rest in the old form.
bool CopyFilesOf(SavedataBase& save, const std::string& from, const std::string& to,
                 const std::function<const char*(const std::string&)>& kindOf) {
    for (const auto& file : save.RelatedFileInfos) {
        const std::string& name = file->FileName;
        const auto source = engine::SafeJoin(from, name);
        if (!source || !engine::FileExists(*source))
            engine::LogError(kindOf(name) + name + " not found during Savedata Conversion to ClubShop version");
        else if (!SaveFolder(to).CopyFrom(*source, name))
            return false;
    }
    return true;
}

bool WriteTeam(const Folders::Team& team, const std::string& oldFolder, Folders& target) {
    const auto take = [&](auto& save, const std::string& folder, auto kindOf) {
        save.Status = Enums::CloudSyncStatus::EditedLocally;
        return CopyFilesOf(save, oldFolder, folder, kindOf);
    };
    if (!take(*team, target.PathToTeam(team, true), [](const std::string&) { return "Team Logo: "; }) ||
        !target.WriteTeamData(team, {}, false, false))
        return false;
    for (const Folders::Setup& setup : team->Setups) {
        const auto kindOf = [&](const std::string& name) {
            return std::ranges::count(setup->GetAssignedScreenshotNames(), name) ? "Setup Screenshot: "
                                                                                 : "Setup Logo/LoghiTex: ";
        };
        if (!take(*setup, target.PathToSetup(setup, team, true), kindOf) ||
            !target.WriteSetupData(setup, team, {}, false, false))
            return false;
    }
    for (const Folders::Kit& kit : team->Kits) {
        const auto kindOf = [&](const std::string& name) {
            return std::ranges::count(kit->GetAllUniformScreenshotsNames(), name) ? "Kit Product Screenshot: "
                                                                                  : "Kit Logo/LoghiTex: ";
        };
        if (!take(*kit, target.PathToKit(kit, team, true), kindOf) || !target.WriteKitData(kit, team, {}, false, false))
            return false;
    }
    return true;
}

// Setups come back as bundles.
bool IsReadBack(const SavedataTeam& old, const std::string& oldFolder, const OstrelSavedata& read, Folders& target) {
    const auto team = read.GetTeamByID(old.ID);
    const auto hasFiles = [&](const SavedataBase& save) {
        return std::ranges::all_of(save.RelatedFileInfos, [&](const auto& file) {
            const std::string copy = target.GetImagePath(save.ID, old.ID, save.GetCloudSaveType(), file->FileName);
            return engine::FileSize(copy) == engine::FileSize(engine::SafeJoin(oldFolder, file->FileName).value_or(""));
        });
    };
    const auto isKitThere = [&](const Folders::Kit& kit) {
        const auto copy = team->GetKitByID(kit->ID);
        return copy && engine::json::Write(*copy) == engine::json::Write(*kit) && hasFiles(*kit);
    };
    const auto isSetupThere = [&](const Folders::Setup& setup) {
        return team->ContainsCustomBundleByID(setup->ID) && hasFiles(*setup);
    };
    return team &&
           engine::json::Write(*team->CloneTeamDataWithoutContents()) ==
               engine::json::Write(*old.CloneTeamDataWithoutContents()) &&
           hasFiles(old) && std::ranges::all_of(old.Kits, isKitThere) && std::ranges::all_of(old.Setups, isSetupThere);
}

struct FolderMove {
    std::string from, to;
};

// A save that is there already wins: it comes from an earlier conversion, and may have been edited since.
std::vector<FolderMove> PlanMoves(Folders& source, const OstrelSavedata& converted, Folders& target) {
    const auto present = LoadStore(target);
    std::vector<FolderMove> moves;
    for (const Folders::Team& team : converted.GetAllTeams()) {
        const bool isTeamThere = engine::FolderExists(target.PathToTeam(team, false));
        const auto plan = [&](const std::string& id, const std::string& from, const std::string& to) {
            if (present->GetSaveByID(id))
                (void)engine::DeleteFolder(source.GetBaseFolder(), from);
            else if (isTeamThere)
                moves.push_back({from, to});
        };
        for (const Folders::Kit& kit : team->Kits)
            plan(kit->ID, source.PathToKit(kit, team, false), target.PathToKit(kit, team, false));
        for (const Folders::CustomBundle& bundle : team->GetCustomBundles())
            plan(bundle->ID, source.PathToCustomBundle(bundle, team, false),
                 target.PathToCustomBundle(bundle, team, false));
        if (!isTeamThere) moves.push_back({source.PathToTeam(team, false), target.PathToTeam(team, false)});
    }
    return moves;
}

}  // namespace

Folders::Conversion Folders::ConvertSavefileFromLegacy(SaveDataAdapter_Legacy& legacy,
                                                       bool overrideLegacyConversionFail) {
    const auto old = LoadStore(legacy);
    if (!old) return Conversion::Unreadable;
    const std::string root = engine::FileFolder(_baseFolderPath), workFolder = _baseFolderPath + ".converting";
    if (_baseFolderPath.empty() || !engine::DeleteFolder(root, workFolder)) return Conversion::Failed;

    Folders work(workFolder);
    const auto& teams = old->GetAllTeams();
    const std::string& oldFolder = legacy.GetBaseFolder();
    bool isDone = std::ranges::all_of(teams, [&](const Team& team) { return WriteTeam(team, oldFolder, work); });
    const auto converted = isDone ? LoadStore(work) : nullptr;
    isDone = converted && !overrideLegacyConversionFail && std::ranges::all_of(teams, [&](const Team& team) {
                 return IsReadBack(*team, oldFolder, *converted, work);
             });

    std::vector<FolderMove> made;
    for (const FolderMove& move : isDone ? PlanMoves(work, *converted, *this) : std::vector<FolderMove>()) {
        isDone = IsOnDisk(engine::MoveFolder(root, move.from, move.to), move.to);
        if (!isDone) break;
        made.push_back(move);
    }
    (void)engine::DeleteFolder(root, workFolder);  // first: without the old file nobody would look for it again
    isDone = isDone && legacy.MoveAllSavedataToFolder(defaultLegacyBackupName);
    // The old file stays in use then, and what is edited there must win next time.
    if (!isDone)
        for (const FolderMove& move : made) (void)DeleteWholeFolder(root, move.to);
    return isDone ? Conversion::Done : Conversion::Failed;
}

Folders::CustomBundle Folders::ConvertSavedataSetupLegacyToCustomBundleAndAddToTeam(const Setup& setup,
                                                                                    const Team& team) {
    for (const CustomBundle& bundle : team->GetCustomBundles()) {
        if (bundle->ID != setup->ID) continue;
        engine::Log(
            "<color=orange> This SavedataSetup has already been converted into a CustomBundle - return already "
            "existing CustomBundle </color>");
        return bundle;
    }
    setup->ReplaceScreenshotsPathWithFilenames();
    setup->UpdateRelatedFileInfos(false);  // a load deletes what is not listed
    const auto bundle = std::make_shared<SavedataCustomBundle>(*setup);
    const auto custom = engine::json::ReadShared<SavedataCustom>(engine::json::Write(*setup));
    custom->savedataVersion = 1;
    custom->customID = setup->ID;
    bundle->AddCustom(custom);

    const std::string from = PathToSetup(setup, team, false), to = PathToCustomBundle(bundle, team, true);
    if (from.empty() || to.empty()) return nullptr;
    for (const std::string& path : engine::ListFiles(from)) {
        if (engine::Contains(engine::ToLower(engine::FileExtension(path)), "json")) continue;
        const std::string copy = engine::JoinPath(to, engine::FileName(path));
        if (!IsOnDisk(engine::CopyFile(path, copy), copy)) return nullptr;
    }
    if (!WriteCustomBundleData(bundle, team, {}, false, false)) return nullptr;
    std::erase(team->Setups, setup);
    team->AddCustomBundle(bundle);
    if (LogManager::Self().LogLegacySetupToCustomBundleConversion)
        engine::Log(engine::Format("Setup {0} of {1} is now a bundle: {2}", setup->GetName(true), team->Name,
                                   bundle->FingerPrint));
    return bundle;
}

}  // namespace ostrel
