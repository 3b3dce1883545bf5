#include <gtest/gtest.h>

#include "accounts/sync/cloud_sync_manager.h"
#include "accounts/workflow/workflow_manager.h"
#include "clubshop/screen/club_shop_manager.h"
#include "clubshop/screen/club_shop_panels.h"
#include "clubshop/screen/stored_kits.h"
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

    ClubShopManager& OpenSentKit() {
        kit->CSPatchWorkflow = Enums::CSPatchWorkflow::FORNITURA;
        kit->WFStatus = WorkflowStatus::WAITING_REVIEW;
        for (const auto& uniform : kit->GetAllUniforms()) uniform->MD5FigurinoFront = uniform->MD5FigurinoBack = "then";
        ClubShopManager::Self()->OpenCSPanelOnKit(kit);
        Settle();
        EXPECT_EQ(ClubShopManager::Self()->GetSelectedKit(), kit);
        return *ClubShopManager::Self();
    }
    std::shared_ptr<SavedataUniform> StoredShirt() { return Load()->GetKitByID("K")->GetUniformByID(shirt->ID); }
};

TEST_F(ClubShopSteps, AKitThatIsTakenBackGetsPicturesOfTodayBeforeItIsSentAgain) {
    ClubShopManager& shop = OpenSentKit();
    EXPECT_EQ(shirt->MD5FigurinoFront, "then") << "what was sent is shown as it was sent";

    shop.Perform({"WF_WITHDRAW", KitAction::ChangeStatus, true, {.targetStatus = WorkflowStatus::DEFAULT}});
    Answer(true);
    ASSERT_EQ(kit->WFStatus, WorkflowStatus::DEFAULT);
    const auto today = IVariantDatabase::Find()->getFullVariantWithSKU(shirt->SKU);
    EXPECT_EQ(shirt->MD5FigurinoFront, today->variantMD5Front);
    EXPECT_EQ(StoredShirt()->ScreenshotFrontFileName, shirt->ScreenshotFrontFileName);
    EXPECT_TRUE(manager->FileExists(*kit, shirt->ScreenshotFrontFileName));
}

TEST_F(ClubShopSteps, PicturesStayDueWhenTheProgramEndsBeforeTheyAreMade) {
    OpenSentKit().Perform({"WF_LAB_FREE_CUSTOMIZATION_DISABLE", KitAction::DisableFreeCustomization, true, {}});
    Settle();
    ModalManager::Asking()->OnConfirmPressed();
    EXPECT_FALSE(Load()->GetKitByID("K")->FreeCustomizationLabEnabled());
    EXPECT_EQ(StoredShirt()->MD5FigurinoFront, "");
    Settle();
    EXPECT_NE(StoredShirt()->MD5FigurinoFront, "");
}

TEST_F(ClubShopSteps, PiecesThatTheShopCannotSeeNeitherGoAlongNorKeepTwoPatchesApart) {
    Fill("| AR-01 DA-09");
    ClubShopManager& shop = OpenSentKit();
    kit->WFStatus = WorkflowStatus::DEFAULT;
    for (int quantity = 50; const auto& uniform : kit->GetAllUniforms()) {
        UniformAreaSaveData& area = *uniform->areas.emplace_back(std::make_shared<UniformAreaSaveData>());
        area.areaName = "B1";
        area.logoType = Enums::PatchTypeEnum::numbers;
        area.fontId = 3;
        area.fontColorId = "01";
        area.patchProcessingData->patchApplicationType = Enums::PatchApplicationTypeEnum::StampaACaldo;
        area.patchProcessingData->patchProcessingType = Enums::PatchProcessingTypeEnum::Number;
        area.patchProcessingData->quantity = quantity++;
    }
    ClubShopPatchManager::Self()->CompilePatchProcessingDataStructure();
    ASSERT_EQ(ClubShopPatchManager::Self()->AllCSPatchesData.size(), 2u);
    shop.Perform({"WF_TO_REVIEW",
                  KitAction::ChangeStatus,
                  true,
                  {.targetStatus = WorkflowStatus::WAITING_REVIEW, .setPatchIDs = true, .writeOnSubmitData = true}});
    Answer(true);
    ASSERT_EQ(kit->WFStatus, WorkflowStatus::WAITING_REVIEW);
    const auto& submitted = kit->SerializedPatchDataOnSubmit->allSerializedCSPatchData;
    ASSERT_EQ(submitted.size(), 1u);
    EXPECT_EQ(submitted[0]->patchInfo->quantity, 0);
}

TEST_F(ClubShopSteps, WhatAStepSendsIsTriedWhateverFailedBefore) {
    OstrelUserManager::Self()->GetCurrentUserData()->Type = OstrelUserData::UserType::Lab;
    const auto revision = kit->CreateNewKitRevision("R", true);
    team->AddKit(revision);
    revision->CSPatchWorkflow = kit->CSPatchWorkflow = Enums::CSPatchWorkflow::FORNITURA;
    revision->WFStatus = WorkflowStatus::REVIEW;
    kit->WFStatus = WorkflowStatus::LAB_APPROVED;
    CloudSyncManager& cloud = *CloudSyncManager::Self();
    for (const std::shared_ptr<ICloudSave>& save : team->GetAllSaves()) cloud.ForceCloudSyncSave(save, {});
    cloud.ForceCloudSyncSave(team, {});
    Settle();
    ASSERT_EQ(cloud.CountFailures(), 4);

    ASSERT_TRUE(MoveKit(revision, {WorkflowStatus::LAB_APPROVED, true, true}));
    ASSERT_EQ(kit->WFStatus, WorkflowStatus::ARCHIVED);
    ASSERT_EQ(cloud.CountFailures(), 1);
    EXPECT_EQ(cloud.GetFailedOperations()[0].saveID, bundle->ID) << "nobody has sent it";
}

}  // namespace
}  // namespace ostrel
