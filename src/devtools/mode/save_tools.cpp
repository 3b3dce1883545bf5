/*
 * Carries out the forced operations of the developer tools on a team, a kit or a custom bundle.
 * Synchronisation and the check for open work first widen a team to its saves through
 * WithItsSaves; deletion and showing choose the manager's call by the type of the save.
 * CloudSyncSwitch is the one part that keeps state: what Disable notes in m_unedited, Enable uses
 * up to decide whether a save must be sent again.
 */
#include "devtools/mode/save_tools.h"

#include "accounts/sync/cloud_sync_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/open_work.h"

namespace ostrel {
namespace {

using Enums::CloudSyncStatus;
using std::dynamic_pointer_cast;

// Of a team itself, its custom bundles, its kits.
std::vector<AnySave> WithItsSaves(const AnySave& save) {
    // The save itself comes first. A kit or bundle yields a list of one, so callers need no
    // separate case.
    std::vector<AnySave> saves{save};
    if (const auto team = dynamic_pointer_cast<SavedataTeam>(save)) {
        saves.insert(saves.end(), team->GetCustomBundles().begin(), team->GetCustomBundles().end());
        saves.insert(saves.end(), team->Kits.begin(), team->Kits.end());
    }
    return saves;
}

// Either service may be absent; then the status has changed but no mark is updated.
void ShowSyncMark(const AnySave& save) {
    auto* menu = ISideMenu::Find();
    auto* sync = ISynchronisation::Find();
    if (menu && sync) menu->OnCloudSyncStatusChanged(save, sync->GetSaveSyncStatus(*save));
}

}  // namespace

void ForceCloudSync(const AnySave& save, bool highPriority) {
    for (const AnySave& each : WithItsSaves(save))
        if (each->GetCloudSaveType() != Enums::CloudSaveType::TEAM)
            CloudSyncManager::Self()->ForceCloudSyncSave(each, {}, highPriority);
}

void CloudSyncSwitch::Disable(const AnySave& save) {
    for (const AnySave& each : WithItsSaves(save)) {
        const auto known = m_unedited.extract(each->ID);
        // A second Disable no longer finds the status Synced, so the earlier digest has to vouch
        // for the save; if the content has changed since, the entry stays removed.
        const bool isUnedited = each->Status == CloudSyncStatus::Synced || (known && known.mapped() == ContentOf(each));
        const bool isKitOfTeam = each != save && each->GetCloudSaveType() == Enums::CloudSaveType::KIT;
        each->SetCloudSyncStatus(isKitOfTeam ? CloudSyncStatus::Disabled : CloudSyncStatus::Locked);
        // Taken after the status change, while Enable compares before it changes the status, so
        // both digests are made in the switched-off state.
        if (isUnedited) m_unedited[each->ID] = ContentOf(each);
        ShowSyncMark(each);
    }
}

void CloudSyncSwitch::Enable(const AnySave& save) {
    for (const AnySave& each : WithItsSaves(save)) {
        const auto known = m_unedited.extract(each->ID);
        if (each->Status == CloudSyncStatus::Synced) continue;
        // A save that was already edited when it was switched off has no digest, so it ends as
        // EditedLocally, just like one edited in between.
        const bool isUnedited = known && known.mapped() == ContentOf(each);
        each->SetCloudSyncStatus(CloudSyncStatus::Synced);  // the only one that opens the lock
        if (!isUnedited) each->SetCloudSyncStatus(CloudSyncStatus::EditedLocally);
        ShowSyncMark(each);
    }
}

bool IsOpenAnywhere(const AnySave& save) {
    return std::ranges::any_of(WithItsSaves(save), [](const AnySave& each) { return IOpenWork::IsHeld(*each); });
}

void DeleteEverywhere(const AnySave& save) {
    if (const auto team = dynamic_pointer_cast<SavedataTeam>(save)) {
        // The team is filled with its related preview saves before it is deleted, as the deletion
        // works on the team's record.
        CloudSyncManager::Self()->FillTeamWithRelatedPreviewSaveData(team->ID);
        return GameplayManager::Self()->DeleteTeamSavedata(team);
    }
    IWorkflow::Find()->ChangeWorkflowStatus(save, WorkflowStatus::DELETED, {}, {}, {}, true, true);
}

void DeleteOnThisDevice(const AnySave& save) {
    GameplayManager& central = *GameplayManager::Self();
    if (const auto kit = dynamic_pointer_cast<SavedataKit>(save)) central.DeleteLocalKitData(kit);
    if (const auto bundle = dynamic_pointer_cast<SavedataCustomBundle>(save)) central.DeleteLocalBundleData(bundle);
    if (const auto team = dynamic_pointer_cast<SavedataTeam>(save)) central.DeleteLocalTeamData(team);
    // The record is removed last, after the local data that was looked up through it.
    central.CurrentSavedata().RemoveSave(save);
}

void ShowInExplorer(const AnySave& save) {
    GameplayManager& central = *GameplayManager::Self();
    if (const auto kit = dynamic_pointer_cast<SavedataKit>(save)) central.ShowKitInExplorer(kit);
    if (const auto bundle = dynamic_pointer_cast<SavedataCustomBundle>(save))
        central.ShowCustomBundleInExplorer(bundle);
    if (const auto team = dynamic_pointer_cast<SavedataTeam>(save)) central.ShowTeamInExplorer(team);
}

}  // namespace ostrel
