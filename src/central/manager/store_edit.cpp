#include "central/manager/store_edit.h"

#include "central/manager/gameplay_manager.h"

namespace ostrel {

bool StoreEdit(const std::shared_ptr<ICloudSave>& save) {
    constexpr auto kEdited = Enums::CloudSyncStatus::EditedLocally;
    GameplayManager& central = *GameplayManager::Self();
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save))
        return central.UpdateKitSavedata(kit, true, kEdited, false);
    if (const auto team = std::dynamic_pointer_cast<SavedataTeam>(save))
        return central.UpdateTeamSavedata(team, true, kEdited, false);
    const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save);
    return bundle && central.UpdateCustomBundleSavedata(
                         bundle, central.CurrentSavedata().GetTeamByCustomBundleID(bundle->ID), true, kEdited, false);
}

}  // namespace ostrel
