#pragma once
#include <algorithm>
#include <deque>
#include <set>

#include "accounts/sync/sync_records.h"
#include "accounts/workflow/workflow_manager.h"
#include "foundation/configuration/shipped_table.h"

// For tests that walk through all that can become of a save: whom it reaches, and who may move it.
namespace ostrel::test {

struct InboxOfRole {
    OstrelUserData::UserType userType = OstrelUserData::UserType::Guest;
    std::vector<WorkflowStatus> visibleWSList, notInteractableWSList;
    JSON_FIELDS(userType, visibleWSList, notInteractableWSList)
};
struct InboxOfRoles {
    std::vector<InboxOfRole> inboxOptions;
    JSON_FIELDS(inboxOptions)
};

struct Turns {
    using Role = OstrelUserData::UserType;

    InboxOfRoles fornituraInboxOptions, clubShopInboxOptions, customFlowInboxOption;
    JSON_FIELDS(fornituraInboxOptions, clubShopInboxOptions, customFlowInboxOption)
    const WorkflowManager* workflow = nullptr;

    static Turns Read(const WorkflowManager& workflow) {
        Turns turns = ReadShippedTable<Turns>("InboxOptions.json");
        turns.workflow = &workflow;
        return turns;
    }
    bool MayMove(Role role, WorkflowStatus from, WorkflowStatus to) const {
        const auto state = workflow->Workflows.find(from);
        const auto* move = state == workflow->Workflows.end() ? nullptr : state->second.FindTransitionTo(to);
        return from == to || (move && std::ranges::count(move->AllowedUsers, role) > 0);
    }
    // Shops have all that is theirs.
    static bool IsSent(Role role, WorkflowStatus status, Enums::CSPatchWorkflow patches, Enums::CloudSaveType type) {
        const auto names = [](const auto& list, auto value) {
            return list.empty() || std::ranges::count(list, value) > 0;
        };
        return role == Role::Store || std::ranges::any_of(TOCOptions::Of(role), [&](const TOCOptions& sent) {
                   return names(sent.States, status) && names(sent.PatchWorkflows, patches) &&
                          names(sent.SaveType, type);
               });
    }
    static bool CanOpen(const InboxOfRoles& inbox, Role role, WorkflowStatus status) {
        return std::ranges::any_of(inbox.inboxOptions, [&](const InboxOfRole& list) {
            return list.userType == role && std::ranges::count(list.visibleWSList, status) > 0 &&
                   std::ranges::count(list.notInteractableWSList, status) == 0;
        });
    }
};

struct Walk {
    const Turns& turns;
    std::set<WorkflowStatus> reached{WorkflowStatus::DEFAULT};
    std::deque<WorkflowStatus> next{WorkflowStatus::DEFAULT};  // to be looked at
    std::set<std::string> faults;

    // False: a button that is refused.
    bool Move(Turns::Role role, WorkflowStatus from, WorkflowStatus to) {
        if (!turns.MayMove(role, from, to)) {
            faults.insert(engine::MemberName(role) + " is refused " + engine::MemberName(from) + " to " +
                          engine::MemberName(to));
            return false;
        }
        if (reached.insert(to).second) next.push_back(to);
        return true;
    }
};

}  // namespace ostrel::test
