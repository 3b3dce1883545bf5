#include "central/manager/manager_test.h"
#include "central/manager/store_edit.h"
#include "engine/core/files/interrupted_file_system.h"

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

// A stranger who had sent both requests could replace one by the other.
TEST_F(CopiesTest, ADesignBringsNoFileInPlaceOfTheRecord) {
    const auto target = std::make_shared<SavedataCustomBundle>();
    target->ID = "B2";
    target->Name = "Order";
    team->AddCustomBundle(target);
    ASSERT_TRUE(manager->UpdateCustomBundleSavedata(target, team, true, Status::Synced, false));
    custom->SetupScreenshotBACKSHIRT = "B2.json";
    ASSERT_TRUE(manager->SaveLogoCustom(custom, "B2.json", "{}", "FP"));
    ASSERT_TRUE(manager->DuplicateCustomToBundle(custom, target, true));
    const auto stored = Load()->GetCustomBundleByID("B2");
    ASSERT_TRUE(stored);
    EXPECT_EQ(stored->Name, "Order");
    EXPECT_EQ(stored->Customs.at(0)->SetupScreenshotBACKSHIRT, "");
    EXPECT_FALSE(stored->RelatedFileInfoContains("B2.json"));
}

TEST_F(CopiesTest, ADesignBringsItsDrawingBesideAnotherOfThatName) {
    const auto write = [&](const std::string& bundleID, const std::string& bytes) {
        ASSERT_TRUE(engine::WriteFileAtomically(Path("T/CustomBundles/" + bundleID + "/crest.svg"), bytes));
    };
    const auto target = std::make_shared<SavedataCustomBundle>();
    team->AddCustomBundle(target);
    logo->VectorFileName = "crest.svg";
    write("B", "blue");
    write(target->ID, "red");
    for (int copies = 1; copies <= 2; ++copies) {
        const auto copy = manager->DuplicateCustomToBundle(custom, target, true);
        ASSERT_TRUE(copy);
        EXPECT_EQ(copy->AllPatches().at(0)->VectorFileName, "Copy_crest.svg");
    }
    EXPECT_EQ(engine::ReadFileOrEmpty(Path("T/CustomBundles/" + target->ID + "/crest.svg")), "red");
    EXPECT_EQ(engine::ReadFileOrEmpty(Path("T/CustomBundles/" + target->ID + "/Copy_crest.svg")), "blue");
    EXPECT_EQ(manager->DuplicateCustomToBundle(custom, bundle, true)->AllPatches().at(0)->VectorFileName, "crest.svg");
}

TEST_F(CopiesTest, DesignsThatShareADrawingShareItInABackup) {
    logo->VectorFileName = "crest.svg";
    ASSERT_TRUE(engine::WriteFileAtomically(Path("T/CustomBundles/B/crest.svg"), "blue"));
    ASSERT_TRUE(manager->DuplicateCustomToBundle(custom, bundle, true));
    ASSERT_TRUE(manager->DuplicateSaveForBackup(bundle));
    const auto patches = team->GetCustomBundles().back()->AllPatches();
    ASSERT_EQ(patches.size(), 2u);
    for (const auto& patch : patches) EXPECT_EQ(patch->VectorFileName, "crest.svg");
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

    const std::string picked = engine::JoinPath(machine.application.DataFolder(), "order.pdf");
    ASSERT_TRUE(engine::WriteFileAtomically(picked, "order"));
    manager->attachmentsManager.SaveAttachment("order.pdf", picked, "", bundle, true);
    ASSERT_TRUE(manager->DuplicateSaveForBackup(bundle));
    const auto backup = Load()->GetCustomBundleByID(team->GetCustomBundles().back()->ID);
    EXPECT_EQ(backup->Name, "Away - backup");
    EXPECT_EQ(backup->GetAllValidAttachmentOriginalFileNames(false), std::vector<std::string>{"order.pdf"});
    EXPECT_TRUE(IsThere("T/CustomBundles/" + backup->ID + "/" + engine::Md5Upper("order") + ".pdf"));
}

TEST_F(CopiesTest, AKitMovesToAnotherTeamWithItsFiles) {
    const auto other = std::make_shared<SavedataTeam>("T2");
    ASSERT_TRUE(manager->AddOrUpdateSave(other, "", false, Status::Disabled));
    EXPECT_TRUE(manager->OnDuplicateKit(kit, team, team));
    EXPECT_TRUE(manager->OnDuplicateKit(team->Kits[0], other, team));
    EXPECT_TRUE(StoreEdit(kit));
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

TEST_F(CopiesTest, ACopyIsWholeOrNotThere) {
    ASSERT_TRUE(StoreEdit(bundle));
    const std::pair<const char*, std::function<bool()>> copies[] = {
        {"backup of a kit", [&] { return manager->DuplicateSaveForBackup(kit); }},
        {"backup of a bundle", [&] { return manager->DuplicateSaveForBackup(bundle); }},
        {"backup of a team", [&] { return manager->DuplicateSaveForBackup(team); }},
        {"duplicate", [&] { return bool(manager->DuplicateCustomBundleToTeam(team->GetCustomBundles()[0], team)); }},
        {"conversion", [&] { return bool(manager->CreateBundle6FromBundle5(team->GetCustomBundles()[0])); }},
    };
    for (const auto& [name, copy] : copies) {
        for (int step = 1;; ++step) {
            SCOPED_TRACE(std::string(name) + ", failing at step " + std::to_string(step));
            const size_t before = manager->CurrentSavedata().GetAllSaves().size();
            const engine::InterruptedFileSystem disk(step, engine::Interruption::Fail);
            const size_t expected = before + copy();
            const bool hasFailed = disk.Happened();
            ASSERT_EQ(manager->CurrentSavedata().GetAllSaves().size(), expected);
            const auto stored = Load();
            ASSERT_EQ(stored->GetAllSaves().size(), expected);
            for (const auto& each : stored->GetAllKits()) ASSERT_TRUE(layout.AllRelatedFilesExist(*each, "T"));
            if (!hasFailed) break;
        }
    }
}

TEST_F(CopiesTest, NothingIsStoredInATeamThatIsGone) {
    manager->DeleteLocalSaveData(team);
    EXPECT_FALSE(manager->UpdateCustomBundleSavedata(bundle, team, true, Status::EditedLocally, false));
    EXPECT_FALSE(engine::FolderExists(Path("T")));
}

}  // namespace
}  // namespace ostrel
