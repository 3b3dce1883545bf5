#include "review/frame/progress_steps.h"

#include <gtest/gtest.h>

#include "accounts/users/ostrel_user_data.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {
namespace {

// The numbers of the statuses: done ones plain, the current one in brackets, those to come with a question mark.
std::string Way(const std::vector<ProgressStep>& steps) {
    std::string text;
    for (const ProgressStep& step : steps) {
        const std::string number = std::to_string(static_cast<int>(step.status));
        text += step.state == ProgressStep::State::Current ? "[" + number + "] "
                : step.state == ProgressStep::State::ToDo  ? number + "? "
                                                           : number + " ";
    }
    return text;
}

TEST(ProgressSteps, FollowWorkflowRevisionAndTheRightToPublish) {
    using enum Enums::CSPatchWorkflow;
    using enum WorkflowStatus;
    struct Case {
        Enums::CSPatchWorkflow workflow;
        WorkflowStatus status;
        bool isRevision, canPublish;
        const char* way;
    };
    for (const Case& c :
         {Case{CSLAB, LAB_APPROVED, false, true, "0 2 3 20 [21] 22? 30? 31? 32? "},
          Case{CSLAB, VISIBLE_IN_CLUBSHOP, true, true, "0 2 3 20 21 22 31 50 [32] "},
          Case{CSDIRETTO, DEFAULT, true, true, "[0] 20? 30? 32? "}, Case{CSDIRETTO, PUBLISHED, false, false, "0 20 "},
          Case{FORNITURA, REJECTED, false, true, "0? 2? 3? 20? 21? "}}) {
        SavedataKit kit;
        kit.CSPatchWorkflow = c.workflow;
        kit.WFStatus = c.status;
        kit.RevisionData = std::make_shared<RevisionData>();
        kit.RevisionData->ParentID = c.isRevision ? "parent" : "";
        OstrelUserData shop;
        shop.CanPublish = c.canPublish;
        EXPECT_EQ(Way(ProgressOfKit(kit, shop)), c.way);
    }
    EXPECT_EQ(Way(ProgressOfCustomBundle(REVIEW)), "0 2 3 [20] 23? 24? ");
}

}  // namespace
}  // namespace ostrel
