#include <gtest/gtest.h>

#include "accounts/sync/sync_records.h"
#include "accounts/workflow/workflow_manager.h"
#include "engine/platform/headless.h"
#include "review/inbox/inbox_entry.h"
#include "review/inbox/inbox_options.h"
#include "review/save_looks.h"

namespace ostrel {
namespace {

using enum WorkflowStatus;

InboxEntry Listed(const char* id, int day, WorkflowStatus status, const char* shopID, const char* team) {
    InboxEntry entry;
    entry.saveID = id;
    entry.date = *engine::MakeInstant(2026, 5, day);
    entry.status = status;
    entry.shopID = shopID;
    entry.team = team;
    return entry;
}

TEST(Inbox, FiltersNarrowTheListAndTheNewestComesFirst) {
    std::vector<InboxEntry> entries{Listed("a", 2, REVIEW, "100", "AC LUPI"),
                                    Listed("b", 3, IN_PRODUCTION, "100", "Orsi"),
                                    Listed("c", 1, REVIEW, "1002", "Lions"), Listed("d", 4, DEFAULT, "AG01", "Falchi")};
    entries[2].alsoFoundBy = {"R-31-2"};
    const auto shown = [&](const InboxFilter& filter, bool isOldestFirst = false) {
        std::string ids;
        for (const InboxEntry* entry : FilterInbox(entries, filter, {IN_PRODUCTION}, isOldestFirst))
            ids += entry->saveID;
        return ids;
    };
    EXPECT_EQ(shown({}), "dac");
    EXPECT_EQ(shown({}, true), "cad");
    EXPECT_EQ(shown({false, {}, "", ""}), "dbac");
    EXPECT_EQ(shown({true, IN_PRODUCTION, "", ""}), "b");
    EXPECT_EQ(shown({true, {}, "100", ""}), "a");
    EXPECT_EQ(shown({true, {}, "", " lupi "}), "a");
    EXPECT_EQ(shown({true, {}, "", "31-2"}), "c");
    EXPECT_EQ(shown({true, DEFAULT, "100", ""}), "");
}

TEST(Inbox, LongNamesAreCutAsTheyAlwaysWere) {
    EXPECT_EQ(CutName(std::string(18, 'a'), 19, "..."), std::string(18, 'a'));
    EXPECT_EQ(CutName(std::string(19, 'a'), 19, "..."), std::string(19, 'a') + "...");
    EXPECT_EQ(CutName("Junior academy 201", 17, " ..."), "Junior academy 20 ...");
}

TEST(Inbox, OptionsTellWhatATypeOfUserSeesOpensAndHearsOf) {
    using enum OstrelUserData::UserType;
    using Statuses = InboxOptionsSO::Statuses;
    const InboxOptionsSO& customFlow = InboxOptionsSO::CustomFlow();
    EXPECT_EQ(customFlow.GetInboxStatusToShowNotify(Custom),
              (Statuses{WAITING_REVIEW, REVIEW, CUSTOM_APPROVED, IN_PRODUCTION}));
    EXPECT_FALSE(customFlow.CheckCanBeOpen(Custom, NEED_INFO));
    EXPECT_TRUE(customFlow.GetVisibleWorkFlowStatuses(Lab).empty());
    EXPECT_FALSE(customFlow.CheckCanBeOpen(Lab, REVIEW));
    const InboxOptionsSO& clubShop = InboxOptionsSO::ClubShop();
    EXPECT_EQ(clubShop.GetWorkflowDropdownFilterStatuses(Store, false),
              (Statuses{DEFAULT, REJECTED, REVIEW, PUBLISHED, VISIBLE_IN_CLUBSHOP}));
    EXPECT_EQ(clubShop.GetWorkflowDropdownFilterStatuses(Store, true), clubShop.GetVisibleWorkFlowStatuses(Store));
}

// A status that the synchronisation does not ask for never reaches a department.
TEST(Inbox, DepartmentsAreSentWhatTheySeeAndWhatTheyMove) {
    engine::Headless machine;
    const auto& workflows = machine.scene.Add<WorkflowManager>()->Workflows;
    ASSERT_FALSE(workflows.empty());
    using enum OstrelUserData::UserType;
    for (const auto user : {Lab, Commercial, Custom}) {
        std::set<WorkflowStatus> sent, needed;
        for (const TOCOptions& options : TOCOptions::Of(user))
            sent.insert(options.States.begin(), options.States.end());
        for (const auto* inbox :
             {&InboxOptionsSO::Fornitura(), &InboxOptionsSO::ClubShop(), &InboxOptionsSO::CustomFlow()})
            for (const WorkflowStatus status : inbox->GetVisibleWorkFlowStatuses(user)) needed.insert(status);
        for (const auto& [status, state] : workflows)
            for (const auto& transition : state.Transitions)
                if (transition.Destination != DELETED && std::ranges::count(transition.AllowedUsers, user) > 0)
                    needed.insert(status);  // what they delete are drafts of their own
        for (const WorkflowStatus status : needed)
            EXPECT_TRUE(sent.contains(status)) << engine::MemberName(user) << ": " << engine::MemberName(status);
    }
}

}  // namespace
}  // namespace ostrel
