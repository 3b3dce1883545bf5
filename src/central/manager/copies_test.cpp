#include "central/manager/manager_test.h"

namespace ostrel {
namespace {

struct CopiesTest : ManagerTest {
    std::shared_ptr<CustomPatchInfo> logo = std::make_shared<CustomPatchInfo>();

    // The custom's logo carries its ID in the name, its screenshot does not exist.
    CopiesTest() {
        logo->LogoFileName = "C_logo.png";
        auto shirt = std::make_shared<CustomProductInfo>(CustomProductType::SHIRT, glm::vec2(100));
        shirt->AddLogoInfo(logo);
        custom->ShirtProductID = "SH101";
        custom->ShirtAreaNames = {"FRONT"};
        logo->AreaName = "FRONT";
        custom->GetCustomFlowInfo()->AddProductInfo(shirt);
        custom->SetupScreenshotFRONTSHIRT = "missing.png";
        EXPECT_TRUE(manager->SaveLogoCustom(custom, "C_logo.png", "logo", "FP"));
    }
};

TEST_F(CopiesTest, ADuplicateHasFilesOfItsOwn) {
    const auto copy = manager->DuplicateCustomBundleToTeam(bundle, team);
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->Name, "copy Away");
    const std::string id = copy->Customs[0]->customID;
    EXPECT_NE(id, "C");
    EXPECT_TRUE(IsThere("T/CustomBundles/" + copy->ID + "/" + id + "_logo.png"));
    EXPECT_TRUE(HasError("SKIP COPY"));
    EXPECT_TRUE(Load()->GetCustomBundleByID(copy->ID));

    ASSERT_TRUE(engine::DeleteFile(Path("T/CustomBundles/B/C_logo.png")));
    EXPECT_FALSE(manager->DuplicateCustomBundleToTeam(bundle, team));
    EXPECT_TRUE(HasError("ABORT DUPLICATION"));
    EXPECT_EQ(team->GetCustomBundles().size(), 2u);
}

TEST_F(CopiesTest, ABackupIsASaveOfItsOwn) {
    kit->Code = 12;
    kit->CodeFormatted = "K-12";
    kit->WFStatus = WorkflowStatus::REVIEW;
    ASSERT_TRUE(manager->DuplicateSaveForBackup(kit));
    const auto store = Load();
    ASSERT_EQ(store->GetAllKits().size(), 2u);
    for (const auto& each : store->GetAllKits()) {
        if (each->ID == "K") continue;
        EXPECT_EQ(each->kitName, "K-12 - Home - backup");
        EXPECT_EQ(each->WFStatus, WorkflowStatus::DEFAULT);
        EXPECT_EQ(each->Status, Status::EditedLocally);
        EXPECT_TRUE(layout.AllRelatedFilesExist(*each, "T"));
    }
    ASSERT_TRUE(manager->DuplicateSaveForBackup(bundle));
    EXPECT_EQ(team->GetCustomBundles().back()->Name, "Away - backup");
}

TEST_F(CopiesTest, AKitMovesToAnotherTeamWithItsFiles) {
    const auto other = std::make_shared<SavedataTeam>("T2");
    ASSERT_TRUE(manager->AddOrUpdateSave(other, "", false, Status::Disabled));
    EXPECT_TRUE(manager->OnDuplicateKit(kit, team, team));
    EXPECT_TRUE(manager->OnDuplicateKit(kit, other, team));
    EXPECT_TRUE(manager->UpdateKitSavedata(kit, true, Status::EditedLocally, false));
    EXPECT_EQ(Load()->GetTeamByKitID("K")->ID, "T2");
    EXPECT_TRUE(IsThere("T2/Kits/K/FRONT.png"));
    EXPECT_FALSE(engine::FolderExists(Path("T/Kits/K")));
}

TEST_F(CopiesTest, OldDesignsStayBehind) {
    const auto old = std::make_shared<SavedataCustom>();
    old->customID = "old";
    old->savedataVersion = 1;
    bundle->AddCustom(old);
    const auto converted = manager->CreateBundle6FromBundle5(bundle);
    ASSERT_EQ(converted->Customs.size(), 1u);
    EXPECT_EQ(bundle->Customs.size(), 2u);
}

}  // namespace
}  // namespace ostrel
