#include "central/manager/manager_test.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"

namespace ostrel {
namespace {

struct DeletingTest : ManagerTest {
    ModalManager* dialogs = nullptr;
    DeletingTest() {
        RegisterFoundationPanels();
        dialogs = ModalManager::Create(machine.scene);
        machine.Step();
    }
    bool IsAsking() {
        machine.Run(0.6);
        return dialogs->IsAsking();
    }
};

TEST_F(DeletingTest, AWholeTeamGoesOrNothing) {
    workflow.refused = {"K"};
    manager->DeleteTeamSavedata(team);
    EXPECT_TRUE(workflow.moved.empty());
    EXPECT_TRUE(IsAsking());
    workflow.refused.clear();
    manager->DeleteTeamSavedata(team);
    EXPECT_EQ(workflow.moved, (std::vector<std::string>{"B", "K", "T"}));
    EXPECT_TRUE(IsThere("T/T.json"));  // until the cloud knows
}

TEST_F(DeletingTest, ARevisionIsDeletedOnlyByForce) {
    kit->RevisionData = std::make_shared<RevisionData>();
    kit->RevisionData->ParentID = "P";
    manager->DeleteKitSavedata(kit);
    EXPECT_TRUE(IsAsking());
    EXPECT_EQ(kit->WFStatus, WorkflowStatus::DEFAULT);
    manager->DeleteKitSavedata(kit, true);
    EXPECT_EQ(kit->WFStatus, WorkflowStatus::DELETED);
}

TEST_F(DeletingTest, WhatIsBeingEditedStaysOnTheDevice) {
    menu.edited = "K";
    manager->DeleteLocalSaveData(kit);
    EXPECT_TRUE(manager->CurrentSavedata().GetKitByID("K") && IsThere("T/Kits/K/K.json"));
    menu.edited = "";
    manager->DeleteLocalSaveData(kit);
    EXPECT_FALSE(manager->CurrentSavedata().GetKitByID("K") || engine::FolderExists(Path("T/Kits/K")));
    EXPECT_EQ(menu.completed, (std::vector<std::string>{"K"}));
    manager->DeleteLocalSaveData(team);
    EXPECT_TRUE(manager->CurrentSavedata().GetAllTeams().empty());
    EXPECT_FALSE(engine::FolderExists(Path("T")));
    EXPECT_TRUE(engine::FolderExists(BaseFolder()));
}

TEST_F(DeletingTest, EverythingGoesOnceTheUserAgrees) {
    int completed = 0;
    manager->DeleteAllLocalSavedata([&] { ++completed; });
    ASSERT_TRUE(IsAsking());
    dialogs->OnCancelPressed();
    EXPECT_FALSE(IsAsking());
    EXPECT_TRUE(IsThere("T/T.json"));
    manager->DeleteAllLocalSavedata([&] { ++completed; });
    ASSERT_TRUE(IsAsking());
    dialogs->OnConfirmPressed();
    machine.Run(0.6);
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(manager->CurrentSavedata().GetAllTeams().empty());
    EXPECT_FALSE(engine::FolderExists(Path("T")));
}

// The notice must not take the place of a question.
TEST_F(DeletingTest, AFailedWriteIsToldOnce) {
    bool answered = false;
    dialogs->ShowModal("?", "", "yes", [&] { answered = true; }, "no", {});
    ASSERT_TRUE(IsAsking());
    manager->unwrittenSaves.OnWriteFailed("a", true);
    manager->unwrittenSaves.OnWriteFailed("b", true);
    machine.Run(1);
    ASSERT_EQ(ModalManager::Asking(), &dialogs->AboveAll());
    ModalManager::Asking()->OnConfirmPressed();
    machine.Run(3);
    ASSERT_EQ(ModalManager::Asking(), dialogs);
    dialogs->OnConfirmPressed();
    machine.Run(1);
    EXPECT_TRUE(answered && !ModalManager::Asking());
}

TEST_F(DeletingTest, ClosingIsConfirmedAndWaitsForNothingElse) {
    bool hasQuit = false;
    machine.application.quit = [&] { hasQuit = true; };
    machine.application.RequestQuit();
    EXPECT_FALSE(hasQuit);
    machine.Run(0.6);
    ASSERT_TRUE(ModalManager::Asking());
    ModalManager::Asking()->OnCancelPressed();
    machine.Run(1);
    machine.application.RequestQuit();
    machine.Run(0.6);
    ASSERT_TRUE(ModalManager::Asking());
    ModalManager::Asking()->OnConfirmPressed();
    machine.Run(1);
    EXPECT_TRUE(hasQuit);
}

}  // namespace
}  // namespace ostrel
