#include "review/inbox/inbox_row.h"

#include "accounts/sync_state/save_sync_state.h"
#include "accounts/users/notification_counts.h"
#include "engine/ui/focus_links.h"
#include "review/inbox/inbox_entry.h"
#include "review/save_looks.h"
#include "savedata/savedata_team.h"

namespace ostrel {

void InboxRow::OnWake() {
    row->onClick.Add(this, [this] {
        if (const auto press = onPressed) press();  // a copy: the press may fill this row anew
    });
}

void InboxRow::Compile(const InboxEntry& entry, bool hasNoteColumn) {
    dateLabelText->SetText(engine::FormatDate(entry.date, "yyyy-MM-dd", engine::Zone::Local));
    userLabelText->SetText(entry.shop);
    teamLabelText->SetText(entry.team);
    setupLabelText->SetText(entry.title);
    for (const auto& label : {teamLabelText, setupLabelText})
        label->SetColour(engine::Theme::Self().GetColour(entry.save ? "ink" : "stone"));
    noteLabelText->GetObject().SetActive(hasNoteColumn);
    noteLabelText->SetText(entry.note);
    statusImage->SetStyle(LookOfStatus(entry.status));
    statusLabelText->SetText(TextOfStatus(entry.status));
    ShowRevisionNumber(*revisionIcon, entry.revisionNumber);
    incompatibleSavedataVersionIcon->SetActive(entry.isIncompatible);
    ShowCount(*notificationIcon, entry.UnreadMessages());
    m_save = entry.save;
    m_preview = entry.preview;
    SetCloudSyncStatusIcon();
}

// The inbox hears only of transfers that have succeeded.
void InboxRow::OnFrame() {
    if (SyncStatus() != cloudSyncStatusIcon->GetStatus()) SetCloudSyncStatusIcon();
}

void InboxRow::SelectDeselect(bool isSelected, engine::Button* open) {
    row->SetStyle(isSelected ? "card chosen" : "flat card");
    engine::EnterGoesOn::Link(row->GetObject(), isSelected ? open : nullptr);
}

// Nothing is said of a save that is in step with the cloud.
SaveUISyncStatus InboxRow::SyncStatus() const {
    SaveSyncState* cloud = GetSyncState();
    if (cloud && m_preview) return cloud->GetPreviewSaveSyncStatus(*m_preview);
    const SaveUISyncStatus status = cloud && m_save ? cloud->GetSaveSyncStatus(*m_save) : SaveUISyncStatus::None;
    return status == SaveUISyncStatus::Synced ? SaveUISyncStatus::None : status;
}

void InboxRow::SetCloudSyncStatusIcon() {
    if (m_preview) return cloudSyncStatusIcon->SetStatus(m_preview, SyncStatus(), nullptr);
    cloudSyncStatusIcon->SetStatus(m_save, SyncStatus(), false);
}

}  // namespace ostrel
