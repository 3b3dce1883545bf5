// What every load is followed by.
#include "central/manager/gameplay_manager.h"
#include "central/storage/save_folder.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "foundation/log_manager.h"

namespace ostrel {
namespace {

void DeleteFilesNotOf(const SavedataBase& save, const std::string& folder,
                      std::initializer_list<std::string_view> endings) {
    std::vector<std::string> names;
    (void)engine::FileSystem::Current().List(folder, names);
    for (const std::string& name : names) {
        if (engine::IsUnfinishedFile(name)) {
            (void)engine::DeleteFile(engine::JoinPath(folder, name));
            continue;
        }
        const bool isExamined = std::ranges::any_of(endings, [&](std::string_view end) { return name.ends_with(end); });
        if (!isExamined || save.RelatedFileInfoContains(name)) continue;
        if (LogManager::Self().LogDeleteFilesNotInRelatedFileInfos)
            engine::Log("Delete unnecessary file: " + name + " - " + engine::JoinPath(folder, name));
        SaveFolder(folder).Delete(name);
    }
}

}  // namespace

// A program that was stopped leaves files whose record was never written.
void GameplayManager::DeleteFilesOfNoSave() {
    ISaveDataAdapter& layout = *CurrentActiveSavedataAdapter;
    if (!dynamic_cast<SaveDataAdapter_ClubShop*>(&layout)) return;  // the old layout has one folder for all
    for (const Team& team : CurrentSavedata().GetAllTeams()) {
        DeleteFilesNotOf(*team, layout.PathToTeam(team, false), {".png"});
        for (const Kit& kit : team->Kits)
            DeleteFilesNotOf(*kit, layout.PathToKit(kit, team, false), {".png", ".svg", ".pdf"});
        for (const CustomBundle& bundle : team->GetCustomBundles())
            DeleteFilesNotOf(*bundle, layout.PathToCustomBundle(bundle, team, false), {".png"});
    }
}

void GameplayManager::DeleteFailedRevisions() {
    std::vector<std::pair<Team, Kit>> failed;
    for (const Team& team : CurrentSavedata().GetAllTeams())
        for (const Kit& kit : team->Kits)
            if (kit->IsRevision() && !kit->RevisionData->CreationProcedureSuccess) failed.emplace_back(team, kit);
    for (const auto& [team, kit] : failed) {
        engine::Log("<color=red> Delete kit " + kit->GetName(true) +
                    " because RevisionData CreationProcedure FAILED </color>");
        DeleteKitSavedata(kit, true);
        CurrentActiveSavedataAdapter->DeleteKitData(kit, team, {});
        team->RemoveKit(kit);
    }
}

}  // namespace ostrel
