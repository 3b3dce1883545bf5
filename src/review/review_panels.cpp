#include "review/review_panels.h"

#include "engine/ui/panels/panels.h"
#include "review/cloud_sync_status_icon_behaviour.h"
#include "review/frame/cs_ui_modal_progress.h"
#include "review/frame/review_frame.h"
#include "review/frame/revision_timeline.h"
#include "review/inbox/inbox_row.h"
#include "review/inbox/inbox_view.h"
#include "review/messages/message_list.h"

namespace ostrel {

void RegisterReviewPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<CloudSyncStatusIconBehaviour>("CloudSyncStatusIconBehaviour");
    panels.AddComponent<ReviewFrame>("ReviewFrame");
    panels.AddComponent<CSUIModalProgress>("CSUIModalProgress");
    panels.AddComponent<CSUIStatusLabelProgress>("CSUIStatusLabelProgress");
    panels.AddComponent<RevisionTimeline>("RevisionTimeline");
    panels.AddComponent<RevisionInfo>("RevisionInfo");
    panels.AddComponent<UIMessageCellView>("UIMessageCellView");
    panels.AddComponent<MessageList>("MessageList");
    panels.AddComponent<InboxView>("InboxView");
    panels.AddComponent<InboxRow>("InboxRow");
}

}  // namespace ostrel
