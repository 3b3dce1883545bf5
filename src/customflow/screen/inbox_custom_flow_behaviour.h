#pragma once
#include "accounts/users/services.h"
#include "foundation/screens/screen.h"
#include "review/inbox/inbox_view.h"

namespace ostrel {

class SavedataCustomBundle;

// The custom bundles on their way through the approval that this type of user gets to see, here and in the cloud.
class InboxCustomFlowBehaviour : public Screen<InboxCustomFlowBehaviour>, public ICustomFlowInbox {
public:
    using Bundle = std::shared_ptr<SavedataCustomBundle>;

    void Open() override;
    void CloseInbox();
    void CloseWithUserPanel();                   // from which it was opened
    void CompileInboxesList(bool resetFilters);  // while it is open
    void DeleteAllLocalFiles();                  // after a question; the list fills again from the cloud

    // Those with unread messages that count for this user, and the number of these messages.
    static std::vector<Bundle> GetCFNotifications();
    int GetNotifications() override;

    void OnWake() override;

private:
    Bundle SelectedBundle() const;
    void EnableActions();

    UI_PARTS(InboxView, inbox);
    UI_PARTS(engine::Button, openInboxButton, pdfButton, vecButton, openInTessaly);
};

}  // namespace ostrel
