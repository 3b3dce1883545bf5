#include "accounts/users/fake_user_sync.h"
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/manager_test.h"
#include "foundation/test_texts.h"

namespace ostrel {
namespace {

struct Screen : IOpenWork {
    Screen(std::string name, std::vector<std::string>& closed, std::string saveID = {}, SaveUse use = SaveUse::Editing)
        : name(std::move(name)), closed(closed), saveID(std::move(saveID)), use(use) {}
    bool Holds(const ICloudSave& save, SaveUse as) override { return save.GetID() == saveID && as == use; }
    void StoreAndClose() override {
        closed.push_back(name);
        saveID.clear();
    }
    std::string name;
    std::vector<std::string>& closed;
    std::string saveID;
    SaveUse use;
};

using GuardsTest = ManagerTest;

TEST_F(GuardsTest, EachAsksForOneUseOfASave) {
    using enum SaveUse;
    std::vector<std::string> closed;
    for (const SaveUse use : {Editing, Sending, ClubShop, CustomFlow, Brochure, Pictures}) {
        Screen screen("screen", closed, "B", use);
        EXPECT_EQ(manager->IsUserEditingSave(bundle), use == Editing);
        EXPECT_EQ(manager->IsSaveInSTS(bundle), use == Sending);
        EXPECT_EQ(manager->InClubShopWorkflow(bundle), use == ClubShop);
        EXPECT_EQ(manager->InCustomFlowPanel(bundle), use == CustomFlow);
        EXPECT_EQ(manager->IsSaveInPDFCreation(bundle), use == Brochure);
        EXPECT_EQ(manager->IsSaveInZipCreation(bundle), use == Pictures);
        EXPECT_TRUE(IOpenWork::IsHeld(*bundle) && !IOpenWork::IsHeld(*kit));
    }
    EXPECT_FALSE(manager->IsUserEditingSave(nullptr) || manager->IsUserEditingSave(bundle));
}

TEST_F(GuardsTest, AConflictClosesThoseWhoWorkOnItsSave) {
    std::vector<std::string> closed;
    Screen builder("builder", closed, "K"), designer("designer", closed, "B"),
        clubShop("club shop", closed, "K", SaveUse::ClubShop), logos("logos", closed, "K");
    manager->ForceQuitEditingSave(kit);
    EXPECT_EQ(closed, (std::vector<std::string>{"logos", "builder"})) << "the newest first";
    closed.clear();
    manager->StoreAndCloseOpenEditors();
    EXPECT_EQ(closed, (std::vector<std::string>{"logos", "club shop", "designer", "builder"}));
}

TEST_F(GuardsTest, ASignalToEndStoresOpenWork) {
    std::vector<std::string> closed;
    Screen designer("designer", closed, "B");
    machine.world.OnQuit().Raise();
    EXPECT_EQ(closed, std::vector<std::string>{"designer"});
}

TEST_F(GuardsTest, TheWindowStaysOpenWhenOpenWorkCannotBeStored) {
    struct Editor : IOpenWork {
        bool isDiskFull = true;
        void StoreAndClose() override {
            if (isDiskFull) ISaveTroubles::Find()->OnWriteFailed("kit.json", true);
        }
    } editor;
    int quits = 0;
    machine.application.quit = [&] { ++quits; };
    manager->CloseApplicationWithoutModal();
    EXPECT_EQ(quits, 0);
    editor.isDiskFull = false;
    manager->CloseApplicationWithoutModal();
    EXPECT_EQ(quits, 1);
}

// On a slow line the approval of a moment ago is no operation yet, and the shop would wait for it until tomorrow.
TEST_F(GuardsTest, TheWindowStaysOpenWhileThePassThatSendsAnEditBegins) {
    using enum Enums::CloudSyncStatus;
    FakeUserSync sync;
    sync.isBusy = true;
    int quits = 0;
    machine.application.quit = [&] { ++quits; };
    for (const auto& save : manager->CurrentSavedata().GetAllSaves()) save->SetCloudSyncStatus(Synced);
    kit->Status = EditedLocally;
    manager->CheckIfIsSynchBeforeClose();
    EXPECT_EQ(quits, 0);
    kit->Status = Synced;
    manager->CheckIfIsSynchBeforeClose();
    EXPECT_EQ(quits, 1);
    kit->Status = EditedLocally;
    sync.isBusy = false;
    manager->CheckIfIsSynchBeforeClose();
    EXPECT_EQ(quits, 2);

    // The next start does not send it when it is an agent's work for a shop.
    auto* accounts = machine.scene.AddChild("Accounts")->Add<OstrelUserManager>();
    accounts->GetCurrentUserData(true)->SetAgentStoreInfo(std::make_shared<StoreInfo>());
    struct Designer : IOpenWork {
        explicit Designer(SavedataKit& edited) : kit(edited) {}
        void StoreAndClose() override { kit.Status = EditedLocally; }
        bool WouldLoseWork() override { return isNew; }
        SavedataKit& kit;
        bool isNew = false;
    } designer(*kit);
    kit->Status = Synced;
    const AskedTexts texts;
    manager->CheckIfIsSynchBeforeClose();
    EXPECT_EQ(quits, 2);
    EXPECT_TRUE(texts.Has("LEAVE_SHOP_UNSENT"));

    // Something else waits, and he may cancel: what could not be stored is still open then.
    designer.isNew = true;
    kit->Status = Synced;
    team->Status = EditedLocally;
    manager->CheckIfIsSynchBeforeClose();
    EXPECT_EQ(quits, 2);
    EXPECT_EQ(kit->Status, Synced);
}

}  // namespace
}  // namespace ostrel
