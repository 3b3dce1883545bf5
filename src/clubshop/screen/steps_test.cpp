#include <gtest/gtest.h>

#include "accounts/sync/cloud_sync_manager.h"
#include "accounts/workflow/workflow_manager.h"
#include "clubshop/screen/club_shop_manager.h"
#include "clubshop/screen/club_shop_panels.h"
#include "kitbuilder/test_kit_builder.h"
#include "logos/library/logo_services.h"
#include "patches/editor/patch_editor.h"
#include "patches/rules/club_shop_patch_manager.h"
#include "review/review_panels.h"

namespace ostrel {
namespace {

struct ClubShopSteps : KitBuilderTest {
    ClubShopSteps() {
        RegisterReviewPanels();
        RegisterPatchPanels();
        RegisterClubShopPanels();
        machine.scene.AddChild("Synchronisation")->Add<CloudSyncManager>();
        machine.scene.AddChild("Workflow")->Add<WorkflowManager>();
        AddLogoManagers(machine.scene);
        machine.scene.AddChild("Patches")->Add<ClubShopPatchManager>();
        AddClubShop(machine.scene);
        OstrelUserManager::Self()->GetCurrentUserData()->Type = OstrelUserData::UserType::Store;
    }
};

TEST_F(ClubShopSteps, AKitThatIsTakenBackGetsPicturesOfTodayBeforeItIsSentAgain) {
    kit->CSPatchWorkflow = Enums::CSPatchWorkflow::FORNITURA;
    kit->WFStatus = WorkflowStatus::WAITING_REVIEW;
    for (const auto& uniform : kit->GetAllUniforms()) uniform->MD5FigurinoFront = uniform->MD5FigurinoBack = "then";
    ClubShopManager& shop = *ClubShopManager::Self();
    shop.OpenCSPanelOnKit(kit);
    Settle();
    ASSERT_EQ(shop.GetSelectedKit(), kit);
    EXPECT_EQ(shirt->MD5FigurinoFront, "then") << "what was sent is shown as it was sent";

    shop.Perform({"WF_WITHDRAW", KitAction::ChangeStatus, true, {.targetStatus = WorkflowStatus::DEFAULT}});
    Answer(true);
    ASSERT_EQ(kit->WFStatus, WorkflowStatus::DEFAULT);
    const auto today = IVariantDatabase::Find()->getFullVariantWithSKU(shirt->SKU);
    EXPECT_EQ(shirt->MD5FigurinoFront, today->variantMD5Front);
    EXPECT_EQ(Load()->GetKitByID("K")->GetUniformByID(shirt->ID)->ScreenshotFrontFileName,
              shirt->ScreenshotFrontFileName);
    EXPECT_TRUE(manager->FileExists(*kit, shirt->ScreenshotFrontFileName));
}

}  // namespace
}  // namespace ostrel
