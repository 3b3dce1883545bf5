#include "navigation/side_menu/actions/stored_saves.h"

#include "central/manager/compatibility.h"
#include "central/manager/gameplay_manager.h"
#include "foundation/dialogs/dialogs.h"
#include "navigation/open_editors.h"
#include "navigation/side_menu/side_menu_template_button_behaviour.h"
#include "savedata/ostrel_savedata.h"

namespace ostrel {
namespace {

// In an editor, or on its way there; or a new design is being stored in it.
bool IsBeingEdited(const std::shared_ptr<ICloudSave>& save) {
    return GameplayManager::Self()->IsUserEditingSave(save);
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
    return std::ranges::none_of(team->GetAllSaves(), IsBeingEdited) && !IsSyncing(team);
}

bool CanDelete(const std::shared_ptr<SavedataKit>& kit) {
    return !IsBeingEdited(kit) && kit->WFStatus == WorkflowStatus::DEFAULT && !kit->IsRevision() && !IsSyncing(kit);
}

bool CanDelete(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    return !IsBeingEdited(bundle) && bundle->WFStatus == WorkflowStatus::DEFAULT && !IsSyncing(bundle);
}

bool CanDelete(const std::shared_ptr<SavedataCustom>& custom) {
    const auto bundle = custom->GetBundle();
    const bool isLast = bundle && bundle->Customs.size() < 2;  // it takes its bundle with it
    return bundle && bundle->WFStatus == WorkflowStatus::DEFAULT && !IsSyncing(bundle) &&
           CustomInConfigurator() != custom && !(isLast && IsBeingEdited(bundle));
}

bool CanDuplicate(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    return !IsConfiguratorOpen() && !IsSyncing(bundle) && !bundle->Customs.empty();
}

bool CanDuplicate(const std::shared_ptr<SavedataCustom>& custom) {
    return !IsConfiguratorOpen() && !IsSyncing(custom->GetBundle()) && IsFullyCompatible(*custom);
}

}  // namespace ostrel
