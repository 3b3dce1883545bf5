#include "navigation/side_menu/side_menu_template_button_behaviour.h"

#include "accounts/sync_state/save_sync_state.h"
#include "engine/core/text/text.h"
#include "savedata/savedata_team.h"

namespace ostrel {

SaveUISyncStatus GetStatusToShow(const std::shared_ptr<ICloudSave>& save, bool usePropagatedStatus) {
    auto* sync = GetSyncState();
    if (!sync || !save) return SaveUISyncStatus::None;
    const auto team = std::dynamic_pointer_cast<SavedataTeam>(save);
    const SaveUISyncStatus status =
        team && usePropagatedStatus ? sync->GetPropagatedTeamStatus(*team) : sync->GetSaveSyncStatus(*save);
    return status == SaveUISyncStatus::Synced && team ? SaveUISyncStatus::None : status;
}

void SideMenuTemplateButtonBehaviour::SetCloudSyncStatusIcon(std::shared_ptr<ICloudSave> save,
                                                             bool usePropagatedStatus) {
    const SaveUISyncStatus status = GetStatusToShow(save, usePropagatedStatus);
    SetCloudSyncStatusIcon(std::move(save), status, false);
}

void SideMenuTemplateButtonBehaviour::SetCloudSyncStatusIcon(std::shared_ptr<ICloudSave> save, SaveUISyncStatus status,
                                                             bool enableRetrySyncButton) {
    _currentStatus = status;
    cloudSyncStatusIcon->SetStatus(std::move(save), status, enableRetrySyncButton);
}

void SideMenuTemplateButtonBehaviour::SetDownloadCloudSyncStatus(std::shared_ptr<PreviewSaveData> preview,
                                                                 engine::Image* picture) {
    auto* sync = GetSyncState();
    _currentStatus = sync ? sync->GetPreviewSaveSyncStatus(*preview) : SaveUISyncStatus::None;
    cloudSyncStatusIcon->SetStatus(std::move(preview), _currentStatus, picture);
}

}  // namespace ostrel
