#include "accounts/sync_state/save_sync_state.h"

#include <gmock/gmock.h>

#include "engine/platform/headless.h"
#include "savedata/fake_services.h"
#include "startup/content/services.h"

namespace ostrel {
namespace {

using Enums::CloudSyncStatus;

struct User : IAccounts {
    bool isGuest = false;
    void SetAPIConfig(const PlatformEnvironmentData&) override {}
    bool IsGuest() override { return isGuest; }
    void LoginRequestFromOfflineMode(std::function<void()>, std::function<void()>) override {}
    ClubsRequest GetClubsRequest() override { return {}; }
};

struct Manager : SaveSyncState {
    std::set<std::string> failed, waiting;
    bool HasFailedOperation(const std::string& id) override { return failed.contains(id); }
    bool HasOperation(const std::string& id) override { return waiting.contains(id); }
};

class SyncState : public testing::Test {
protected:
    static std::shared_ptr<SavedataTeam> MakeTeam() {
        auto team = std::make_shared<SavedataTeam>("team");
        team->SetCloudSyncStatus(CloudSyncStatus::Synced);
        for (const char* id : {"a", "b"}) {
            auto kit = std::make_shared<SavedataKit>();
            kit->SetID(id);
            kit->SetCloudSyncStatus(CloudSyncStatus::Synced);
            team->AddKit(kit);
        }
        return team;
    }
    engine::Headless machine;
    FakeSaveFolders folders;
    User user;
    Manager& manager = *machine.scene.AddChild("Synchronisation")->Add<Manager>();
    std::shared_ptr<SavedataTeam> team = MakeTeam();
    SavedataKit& a = *team->GetKitByID("a");
    SavedataKit& b = *team->GetKitByID("b");
};

TEST_F(SyncState, OneFingerprintJobForEachSave) {
    a.SetCloudSyncStatus(CloudSyncStatus::EditedLocally);
    std::string done;
    const auto start = [&](const char* name) {
        manager.StartCalculateFingerprintCoroutine(a.shared_from_this(), [&done, name] { done += name; });
    };
    start("first ");
    EXPECT_TRUE(manager.IsCalculatingFingerprint("a"));
    start("second ");
    EXPECT_EQ(done, "second ") << "answered at once";
    manager.StopFingerprintCouroutine("a");
    machine.Run(0.5);
    EXPECT_EQ(a.GetFingerprint() + done, "second ");
    start("third");
    machine.Run(0.5);
    EXPECT_EQ(done, "second third");
    EXPECT_EQ(a.GetFingerprint().size(), 32u);
    EXPECT_FALSE(manager.IsCalculatingFingerprint("a"));
    start("fourth");
    manager.StopAllFingerprintCoroutines();
    machine.Run(0.5);
    EXPECT_EQ(done, "second third");
}

TEST_F(SyncState, MarksOfSavesAndTeams) {
    using enum SaveUISyncStatus;
    const struct {
        const char* name;
        std::function<void()> change;
        SaveUISyncStatus kit, team;
    } steps[] = {
        {"synced", [] {}, Synced, Synced},
        {"edited", [&] { a.SetCloudSyncStatus(CloudSyncStatus::EditedLocally); }, LocalChanges, LocalChanges},
        {"another one is uploaded", [&] { manager.waiting = {"b"}; }, LocalChanges, Syncing},
        {"queued", [&] { manager.waiting = {"a", "b"}; }, Syncing, Syncing},
        {"failed", [&] { manager.failed = {"a"}; }, Error, Error},
        {"deleted", [&] { a.SetWorkflowStatus(WorkflowStatus::DELETED), manager.waiting.clear(); }, Error, Synced},
        {"never synchronised", [&] { a.SetCloudSyncStatus(CloudSyncStatus::Disabled); }, Disabled, Synced},
        {"the team neither", [&] { team->SetCloudSyncStatus(CloudSyncStatus::Disabled); }, Disabled, Disabled},
        {"guest", [&] { user.isGuest = true; }, None, None},
    };
    for (const auto& [name, change, kitMark, teamMark] : steps) {
        change();
        EXPECT_EQ(manager.GetSaveSyncStatus(a), kitMark) << name;
        EXPECT_EQ(manager.GetPropagatedTeamStatus(*team), teamMark) << name;
    }
}

}  // namespace
}  // namespace ostrel
