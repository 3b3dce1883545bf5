#pragma once
#include <vector>

#include "accounts/users/ostrel_user_data.h"
#include "engine/core/records/record.h"
#include "savedata/base/workflow_status.h"

namespace ostrel {

// What each type of user sees in an inbox: data/tables/InboxOptions.json. A type without an entry sees nothing.
struct InboxOptionsSO {
    using UserType = OstrelUserData::UserType;
    using Statuses = std::vector<WorkflowStatus>;

    struct InboxOption {
        UserType userType = UserType::Guest;
        Statuses visibleWSList;
        Statuses notInteractableWSList;       // listed, but it is not this user's turn
        Statuses hideFromFilterDropdownList;  // for all but direct shops
        JSON_FIELDS(userType, visibleWSList, notInteractableWSList, hideFromFilterDropdownList)
    };
    std::vector<InboxOption> inboxOptions;
    JSON_FIELDS(inboxOptions)

    static const InboxOptionsSO& CustomFlow();
    static const InboxOptionsSO& ClubShop();
    static const InboxOptionsSO& Fornitura();

    Statuses GetVisibleWorkFlowStatuses(UserType user) const;
    Statuses GetWorkflowDropdownFilterStatuses(UserType user, bool isDirectStore) const;
    Statuses GetInboxStatusToShowNotify(UserType user) const;  // whose unread messages count
    bool CheckCanBeOpen(UserType user, WorkflowStatus status) const;

private:
    const InboxOption* Find(UserType user) const;
    Statuses VisibleWithout(UserType user, Statuses InboxOption::* leftOut) const;
};

}  // namespace ostrel
