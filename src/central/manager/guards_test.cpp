#include "central/manager/manager_test.h"

#include "central/manager/open_work.h"

namespace ostrel {
namespace {

struct FakeKitEditor : IKitEditor {
    std::shared_ptr<SavedataKit> kit;
    int quits = 0;
    std::shared_ptr<SavedataKit> GetCurrentKit() override { return kit; }
    void ForceQuitBecauseOfConflict() override {
        ++quits;
        kit = nullptr;
    }
};
struct FakeSending : ISendToStore {
    std::shared_ptr<ICloudSave> save;
    bool isLast = false;
    std::shared_ptr<ICloudSave> GetCurrentSave() override { return save; }
    void Setup(std::shared_ptr<ICloudSave>) override {}
    bool IsOnLastPanel() override { return isLast; }
    void ForceQuit() override { save = nullptr; }
};

using GuardsTest = ManagerTest;

TEST_F(GuardsTest, WhatIsOpenIsBeingEdited) {
    EXPECT_FALSE(manager->IsUserEditingSave(nullptr) || manager->IsUserEditingSave(kit));
    FakeKitEditor editor;
    editor.kit = engine::json::CopyShared(*kit);  // the ID counts
    EXPECT_TRUE(manager->IsUserEditingSave(kit));
    EXPECT_FALSE(manager->IsUserEditingSave(team));

    FakeSending sending;
    sending.save = bundle;
    EXPECT_TRUE(manager->IsUserEditingSave(bundle) && manager->IsSaveInSTS(bundle));
    sending.isLast = true;
    EXPECT_TRUE(manager->IsUserEditingSave(bundle));
    EXPECT_FALSE(manager->IsSaveInSTS(bundle));

    manager->StoreAndCloseOpenEditors();
    EXPECT_EQ(editor.quits, 1);
    EXPECT_FALSE(manager->IsUserEditingSave(kit) || manager->IsUserEditingSave(bundle));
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

}  // namespace
}  // namespace ostrel
