#include "accounts/sync/team_previews.h"

#include "accounts/sync/cloud_sync_manager.h"
#include "savedata/savedata_team.h"

namespace ostrel {

void DownloadAllTeamPreviews(const SavedataTeam& team) {
    for (const auto& previews : {team.GetPreviewCustomBundles(), team.GetPreviewKits()})
        for (const auto& preview : previews)
            CloudSyncManager::Self()->DownloadSingleSaveData(preview->SaveID, team.ID, preview->SaveType, {}, {});
}

}  // namespace ostrel
