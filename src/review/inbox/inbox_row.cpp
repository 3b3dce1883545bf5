#include "review/inbox/inbox_row.h"

#include "accounts/sync_state/save_sync_state.h"
#include "accounts/users/notification_counts.h"
#include "review/inbox/inbox_entry.h"
#include "review/messages/message_thread.h"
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
    ShowCount(*notificationIcon, entry.save && entry.canBeOpened ? UnreadMessagesOf(*entry.save) : 0);
    SetCloudSyncStatusIcon(entry);
}

void InboxRow::SelectDeselect(bool isSelected) {
    row->SetStyle(isSelected ? "card chosen" : "flat card");
}

// Nothing is said of a save that is in step with the cloud.
void InboxRow::SetCloudSyncStatusIcon(const InboxEntry& entry) {
    SaveSyncState* cloud = GetSyncState();
    if (cloud && entry.preview)
        return cloudSyncStatusIcon->SetStatus(entry.preview, cloud->GetPreviewSaveSyncStatus(*entry.preview), nullptr);
    const SaveUISyncStatus status = cloud ? cloud->GetSaveSyncStatus(*entry.save) : SaveUISyncStatus::None;
    cloudSyncStatusIcon->SetStatus(entry.save, status == SaveUISyncStatus::Synced ? SaveUISyncStatus::None : status,
                                   false);
}

}  // namespace ostrel
