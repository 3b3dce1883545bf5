#include "customflow/rules/status_change.h"

#include <gtest/gtest.h>

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/manager_test.h"
#include "customflow/rules/test_bundles.h"

namespace ostrel {
namespace {

struct StatusChangeTest : ManagerTest {
    std::shared_ptr<SavedataCustomBundle> revision = bundle->CreateNewCustomBundleRevision("R", true);

    StatusChangeTest() {
        machine.scene.AddChild("Accounts")->Add<OstrelUserManager>()->GetCurrentUserData()->StoreID = "1002";
        team->AddCustomBundle(revision);
        bundle->WFStatus = WorkflowStatus::IN_PRODUCTION;
        revision->OwnerID = "AG01";
    }
};

TEST_F(StatusChangeTest, TheShopThatSendsBecomesTheOwnerUnlessItIsRefused) {
    const StatusChange send{WorkflowStatus::WAITING_REVIEW, true, true, false};
    workflow.refused = {"R"};
    EXPECT_EQ(ChangeStatusOfBundle(revision, send).value().target, WorkflowStatus::WAITING_REVIEW);
    EXPECT_EQ(revision->OwnerID, "AG01");
    workflow.refused = {};
    EXPECT_FALSE(ChangeStatusOfBundle(revision, send));
    EXPECT_EQ(revision->OwnerID, "1002");
}

TEST_F(StatusChangeTest, AnApprovalStandsAlsoWhenItsParentCannotBeArchived) {
    const StatusChange approve{WorkflowStatus::CUSTOM_APPROVED, true, false, true};
    workflow.refused = {"B"};
    const RefusedChange refused = ChangeStatusOfBundle(revision, approve).value();
    EXPECT_EQ(refused.saveName, bundle->GetName(false));
    EXPECT_EQ(refused.target, WorkflowStatus::ARCHIVED);
    EXPECT_EQ(revision->WFStatus, WorkflowStatus::CUSTOM_APPROVED);
    workflow.refused = {};
    EXPECT_FALSE(ChangeStatusOfBundle(revision, approve));
    EXPECT_EQ(StatusOfParent(*revision), WorkflowStatus::ARCHIVED);
}

TEST_F(StatusChangeTest, ADraftCarriesNoMarksOfReplacedFiles) {
    AddProduct(*bundle, CustomProductType::SHIRT, {LogoPatch()}).LogoInfos[0]->ReplacedVectorFile = "old.ai";
    EXPECT_FALSE(ChangeStatusOfBundle(bundle, {WorkflowStatus::DEFAULT}));
    EXPECT_EQ(Load()->GetCustomBundleByID("B")->Customs.at(1)->AllPatches().at(0)->ReplacedVectorFile, "");
}

}  // namespace
}  // namespace ostrel
