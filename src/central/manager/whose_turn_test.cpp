#include "central/manager/whose_turn.h"

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/manager_test.h"

namespace ostrel {
namespace {

struct TurnTest : ManagerTest {
    OstrelUserManager& accounts = *machine.scene.AddChild("Accounts")->Add<OstrelUserManager>();
};

TEST_F(TurnTest, WhoeverHasASaveToCheckChecksItAlone) {
    using enum OstrelUserData::UserType;
    using enum WorkflowStatus;
    using Workflow = Enums::CSPatchWorkflow;
    struct Case {
        WorkflowStatus status;
        Workflow workflow;
        OstrelUserData::UserType checker;  // of the kit; a guest stands for nobody
        bool isBundleChecked;
    };
    const Case cases[] = {
        {DEFAULT, Workflow::CSLAB, Guest, false},          {NEED_INFO, Workflow::CSLAB, Guest, false},
        {WAITING_REVIEW, Workflow::CSLAB, Lab, true},      {REVIEW, Workflow::FORNITURA, Lab, true},
        {REVIEW, Workflow::CSDIRETTO, Guest, true},        {LAB_APPROVED, Workflow::CSLAB, Commercial, false},
        {LAB_APPROVED, Workflow::FORNITURA, Guest, false}, {PUBLISHED, Workflow::CSLAB, Guest, false},
    };
    for (const Case& each : cases) {
        kit->WFStatus = bundle->WFStatus = each.status;
        kit->CSPatchWorkflow = each.workflow;
        for (const auto user : {Store, Lab, Commercial, Custom}) {
            accounts.GetCurrentUserData()->Type = user;
            SCOPED_TRACE(engine::MemberName(each.status) + " " + engine::MemberName(user));
            EXPECT_EQ(IsCheckedByOthers(*kit), each.checker != Guest && each.checker != user);
            EXPECT_EQ(IsCheckedByOthers(*bundle), each.isBundleChecked && user != Custom);
        }
    }
}

TEST_F(TurnTest, ALookIsNoEdit) {
    for (const Status status : {Status::Synced, Status::EditedLocally}) {
        kit->Status = bundle->Status = status;
        kit->ModificationUser = bundle->ModificationUser = "Lara_Conti";
        kit->kitInfo = bundle->Details = "looked at";
        EXPECT_TRUE(StoreOnThisDevice(kit) && StoreOnThisDevice(bundle));
        const auto store = Load();
        EXPECT_EQ(store->GetKitByID("K")->Status, status);
        EXPECT_EQ(store->GetKitByID("K")->kitInfo, "looked at");
        EXPECT_EQ(store->GetKitByID("K")->ModificationUser, "Lara_Conti");
        EXPECT_EQ(store->GetCustomBundleByID("B")->Status, status);
        EXPECT_EQ(store->GetCustomBundleByID("B")->ModificationUser, "Lara_Conti");
    }
}

}  // namespace
}  // namespace ostrel
