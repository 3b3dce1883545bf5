#include "central/manager/kit_copy.h"

#include "central/manager/gameplay_manager.h"
#include "savedata/savedata_team.h"

namespace ostrel {

std::shared_ptr<SavedataKit> DuplicateKitToTeam(std::shared_ptr<SavedataKit> original,
                                                const std::shared_ptr<SavedataTeam>& team) {
    if (!team) return nullptr;
    GameplayManager& central = *GameplayManager::Self();
    const auto copy = original->CreateNewKitDuplicate(true);
    team->AddKit(copy);  // its files go into the team's folder
    copy->UpdateRelatedFileInfos(false);
    const auto copyFile = [&](const auto& file) {
        return central.CopyLogoImageToNewKit(original, file->FileName, copy, file->FileName);
    };
    const auto files = copy->RelatedFileInfos;
    if (std::ranges::all_of(files, copyFile) &&
        central.UpdateKitSavedata(copy, true, Enums::CloudSyncStatus::EditedLocally, false))
        return copy;
    central.CurrentActiveSavedataAdapter->DeleteKitData(copy, team, {});
    team->RemoveKit(copy);
    return nullptr;
}

}  // namespace ostrel
