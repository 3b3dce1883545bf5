#include "central/manager/kit_copy.h"

#include "central/manager/gameplay_manager.h"
#include "central/manager/store_edit.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "savedata/savedata_team.h"

namespace ostrel {

std::shared_ptr<SavedataKit> DuplicateKitToTeam(std::shared_ptr<SavedataKit> original,
                                                const std::shared_ptr<SavedataTeam>& team) {
    if (!team) return nullptr;
    GameplayManager& central = *GameplayManager::Self();
    const auto copy = original->CreateNewKitDuplicate(true);
    team->AddKit(copy);  // its files go into the team's folder
    copy->UpdateRelatedFileInfos(false);
    if (CopyFilesOfKit(original, copy) && StoreEdit(copy)) return copy;
    central.CurrentActiveSavedataAdapter->DeleteKitData(copy, team, {});
    team->RemoveKit(copy);
    return nullptr;
}

bool CopyFilesOfKit(const std::shared_ptr<SavedataKit>& original, const std::shared_ptr<SavedataKit>& copy) {
    GameplayManager& central = *GameplayManager::Self();
    return std::ranges::all_of(copy->RelatedFileInfos, [&](const auto& file) {
        const std::string& name = file->FileName;
        if (central.FileExists(*original, name) || !engine::IsPlainName(name))
            return central.CopyLogoImageToNewKit(original, name, copy);
        engine::LogWarning("The kit " + original->ID + " has no file " + name + " to copy");
        return true;
    });
}

}  // namespace ostrel
