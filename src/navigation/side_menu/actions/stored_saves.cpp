#include "navigation/side_menu/actions/stored_saves.h"

#include "central/manager/compatibility.h"
#include "central/manager/gameplay_manager.h"
#include "foundation/dialogs/dialogs.h"
#include "navigation/open_editors.h"
#include "navigation/side_menu/side_menu_template_button_behaviour.h"
#include "savedata/ostrel_savedata.h"

namespace ostrel {
namespace {

// A new design has a bundle of its own, which belongs to no team.
std::string IDOfBundleInConfigurator() {
    const auto custom = CustomInConfigurator();
    const auto bundle = custom && !IsCustomInConfiguratorTemporary() ? custom->GetBundle() : nullptr;
    return bundle ? bundle->ID : std::string();
}

}  // namespace

std::shared_ptr<SavedataTeam> TeamHolding(const ICloudSave& save) {
    return GameplayManager::Self()->CurrentSavedata().GetTeamBySaveID(save.GetID());
}

bool IsSyncing(const std::shared_ptr<ICloudSave>& save) {
    return GetStatusToShow(save, true) == SaveUISyncStatus::Syncing;
}

bool RefuseWhileSyncing(const std::shared_ptr<ICloudSave>& save, const char* titleKey) {
    if (!IsSyncing(save)) return false;
    Tell(titleKey, "WAIT_FOR_SYNC_ON_THIS_SAVE_TO_FINISH");
    return true;
}

bool CanDelete(const std::shared_ptr<SavedataTeam>& team) {
    const auto kit = KitInBuilder();
    const bool isInEditor =
        team->ContainsCustomBundleByID(IDOfBundleInConfigurator()) || (kit && team->GetKitByID(kit->ID));
    return !isInEditor && !IsSyncing(team);
}

bool CanDelete(const std::shared_ptr<SavedataKit>& kit) {
    return KitInBuilder() != kit && !IsSyncing(kit);
}

bool CanDelete(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    return IDOfBundleInConfigurator() != bundle->ID && bundle->WFStatus == WorkflowStatus::DEFAULT &&
           !IsSyncing(bundle);
}

bool CanDelete(const std::shared_ptr<SavedataCustom>& custom) {
    const auto bundle = custom->GetBundle();
    return bundle && bundle->WFStatus == WorkflowStatus::DEFAULT && !IsSyncing(bundle) &&
           CustomInConfigurator() != custom;
}

bool CanDuplicate(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    return !IsConfiguratorOpen() && !IsSyncing(bundle) && !bundle->Customs.empty();
}

bool CanDuplicate(const std::shared_ptr<SavedataCustom>& custom) {
    return !IsConfiguratorOpen() && !IsSyncing(custom->GetBundle()) && IsFullyCompatible(*custom);
}

}  // namespace ostrel
