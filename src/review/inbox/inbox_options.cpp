#include "review/inbox/inbox_options.h"

#include <algorithm>

#include "foundation/configuration/shipped_table.h"

namespace ostrel {
namespace {

struct OptionsOfAllInboxes {
    InboxOptionsSO fornituraInboxOptions, clubShopInboxOptions, customFlowInboxOption;
    JSON_FIELDS(fornituraInboxOptions, clubShopInboxOptions, customFlowInboxOption)
};

const OptionsOfAllInboxes& AllInboxOptions() {
    static const OptionsOfAllInboxes table = ReadShippedTable<OptionsOfAllInboxes>("InboxOptions.json");
    return table;
}

}  // namespace

const InboxOptionsSO& InboxOptionsSO::CustomFlow() {
    return AllInboxOptions().customFlowInboxOption;
}
const InboxOptionsSO& InboxOptionsSO::ClubShop() {
    return AllInboxOptions().clubShopInboxOptions;
}
const InboxOptionsSO& InboxOptionsSO::Fornitura() {
    return AllInboxOptions().fornituraInboxOptions;
}

const InboxOptionsSO::InboxOption* InboxOptionsSO::Find(UserType user) const {
    const auto found = std::ranges::find(inboxOptions, user, &InboxOption::userType);
    return found == inboxOptions.end() ? nullptr : &*found;
}

InboxOptionsSO::Statuses InboxOptionsSO::GetVisibleWorkFlowStatuses(UserType user) const {
    const InboxOption* option = Find(user);
    return option ? option->visibleWSList : Statuses();
}

InboxOptionsSO::Statuses InboxOptionsSO::VisibleWithout(UserType user, Statuses InboxOption::* leftOut) const {
    Statuses statuses = GetVisibleWorkFlowStatuses(user);
    std::erase_if(statuses,
                  [&](WorkflowStatus status) { return std::ranges::count(Find(user)->*leftOut, status) > 0; });
    return statuses;
}

InboxOptionsSO::Statuses InboxOptionsSO::GetWorkflowDropdownFilterStatuses(UserType user, bool isDirectStore) const {
    if (isDirectStore) return GetVisibleWorkFlowStatuses(user);
    return VisibleWithout(user, &InboxOption::hideFromFilterDropdownList);
}

InboxOptionsSO::Statuses InboxOptionsSO::GetInboxStatusToShowNotify(UserType user) const {
    return VisibleWithout(user, &InboxOption::notInteractableWSList);
}

bool InboxOptionsSO::CheckCanBeOpen(UserType user, WorkflowStatus status) const {
    const InboxOption* option = Find(user);
    return option && std::ranges::count(option->notInteractableWSList, status) == 0;
}

}  // namespace ostrel
