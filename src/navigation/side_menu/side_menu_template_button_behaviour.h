#pragma once
#include "engine/core/fields.h"
#include "review/cloud_sync_status_icon_behaviour.h"
#include "review/save_looks.h"

namespace ostrel {

class SavedataTeam;
class SaveSyncState;

// Base of every entry of the side menu.
class SideMenuTemplateButtonBehaviour : public engine::Component {
public:
    virtual void SetSelected(bool) {}
    virtual void SetInteractable(bool) {}
    virtual void SetIsEditing(bool) {}
    // Asks the synchronisation; for a team, its saves may count, too. Teams show no mark once all is synced.
    virtual void SetCloudSyncStatusIcon(std::shared_ptr<ICloudSave> save, bool usePropagatedStatus);
    virtual void SetCloudSyncStatusIcon(std::shared_ptr<ICloudSave> save, SaveUISyncStatus status,
                                        bool enableRetrySyncButton);
    virtual void SetDownloadCloudSyncStatus(std::shared_ptr<PreviewSaveData> preview, engine::Image* picture);
    virtual void SetDownloadFailSyncStatus() { cloudSyncStatusIcon->SetDownloadErrorStatus(); }
    SaveUISyncStatus GetStatus() const { return _currentStatus; }

protected:
    UI_PARTS(CloudSyncStatusIconBehaviour, cloudSyncStatusIcon);
    SaveUISyncStatus _currentStatus = SaveUISyncStatus::None;
};

// What the mark of a save shows now. `usePropagatedStatus`: that of the team with all its saves.
SaveUISyncStatus GetStatusToShow(const std::shared_ptr<ICloudSave>& save, bool usePropagatedStatus);

}  // namespace ostrel
