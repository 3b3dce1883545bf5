// The developer's switches.
#include "accounts/sync/test_devices.h"
#include "engine/core/log.h"

namespace ostrel {
namespace {

struct SyncSwitches : testing::Test {
    SyncSwitches() {
        shop.Do([&] { team = shop.AddTeam("Lupi"); });
        shop.Do([&] { kit = shop.AddKit(team, "one"); });
        shop.Synchronise();
        shop.Do([&] { shop.Edit(kit, "two"); });
        TakeRequests(shop);
        engine::LogBook::Shared().Clear();
    }
    void StartPass(double seconds) {
        shop.Do([&] { shop.sync->SyncUserSavedata(); });
        shop.Run(seconds);
    }
    bool IsSent() const { return kit->Status == Device::Status::Synced; }
    static bool Logged(std::string_view text) { return engine::LogBook::Shared().Has(engine::LogLevel::Info, text); }

    SyncWorld world;
    Device shop{world};
    Device::Team team;
    Device::Kit kit;
};

TEST_F(SyncSwitches, ActOnlyInDebugMode) {
    shop.sync->debug_PauseSyncOpRetrieval = shop.sync->debug_RandomNetworkError = true;
    shop.sync->debug_NetworkErrorChance = 1;
    StartPass(10);
    EXPECT_TRUE(IsSent());
}

TEST_F(SyncSwitches, PausedOperationsWaitAndAreReleasedOneAtATime) {
    CloudSyncManager& sync = *shop.sync;
    shop.Do([&] { shop.AddKit(team, "other"); });
    sync.debugMode = sync.debug_AutoPauseOpRetrieval = true;
    StartPass(10);
    sync.PrintAllOperationsToPerform();
    EXPECT_TRUE(Logged("Sync Operations to Perform: 2"));
    EXPECT_TRUE(Logged("Upload - KIT - " + kit->ID));

    sync.debug_PauseSyncOpRetrieval = false;
    shop.Run(10);
    EXPECT_EQ(sync.GetTotalOperationCount(), 1);
}

TEST_F(SyncSwitches, RequestsAreDelayed) {
    CloudSyncManager& sync = *shop.sync;
    sync.debugMode = sync.debug_LogDelays = sync.debug_DelayInTOCRequest = sync.debug_DelayInRequests = true;
    sync.debug_TOCMinDelay = sync.debug_TOCMaxDelay = 5;
    sync.debug_RequestMinDelay = sync.debug_RequestMaxDelay = 2;
    StartPass(4);
    EXPECT_EQ(std::ranges::count(TakeRequests(shop), "RetrieveTOC"), 0);
    shop.Run(4);
    EXPECT_FALSE(IsSent());
    shop.Run(30);
    EXPECT_TRUE(IsSent());
    EXPECT_TRUE(Logged("Delay TOC request by: 5 seconds"));
}

TEST_F(SyncSwitches, AnOperationThatWasMadeToFailCanBeRetried) {
    CloudSyncManager& sync = *shop.sync;
    sync.debugMode = true;
    sync.debug_NetworkErrorChance = sync.debug_RandomFailChance = 1;
    for (bool* fault : {&sync.debug_RandomNetworkError, &sync.debug_RandomFailInRequest}) {
        *fault = true;
        shop.Do([&] { sync.ForceCloudSyncSave(kit, {}); });
        shop.Run(5);
        EXPECT_FALSE(IsSent());
        *fault = false;
    }
    shop.Do([&] { sync.RetryFailedOperation(kit->ID); });
    shop.Run(5);
    EXPECT_TRUE(IsSent());
    shop.Do([&] { sync.RetryFailedOperation(kit->ID); });
    EXPECT_TRUE(engine::LogBook::Shared().Has(engine::LogLevel::Error, "Retry Operation failed"));
}

TEST_F(SyncSwitches, TheBackgroundPassesEnd) {
    shop.sync->debugMode = shop.sync->debug_DisableBackgroundSyncProcedure = true;
    shop.Run(250, 1);
    EXPECT_FALSE(IsSent());
    EXPECT_TRUE(Logged("BACKGROUND CLOUD SYNC DISABLED"));
}

TEST_F(SyncSwitches, AnotherServiceCanBeAsked) {
    shop.sync->OverrideCloudSyncEndpoint = true;
    shop.sync->overrideCloudSyncEndpoint = "http://elsewhere/";
    StartPass(2);
    EXPECT_EQ(std::ranges::count(shop.machine->http.Requests(), "http://elsewhere/RetrieveTOC",
                                 &engine::HttpRequest::address),
              1);
}

TEST_F(SyncSwitches, AConflictCanBeCalledUp) {
    shop.sync->debug_triggerConflictSaveID = kit->ID;
    shop.Do([&] { shop.sync->Debug_TriggerConflictOnSavedata(); });
    shop.Run(2);
    ASSERT_TRUE(shop.screens->conflict);
    EXPECT_EQ(shop.screens->conflict->localModification.id, kit->ID);
}

TEST_F(SyncSwitches, OwnersAreNotOverridden) {
    kit->OwnerID = "another shop";
    shop.Do([&] { shop.manager->OverrideOwnerIDInAllSaves(); });
    EXPECT_EQ(kit->OwnerID, "another shop");
}

}  // namespace
}  // namespace ostrel
