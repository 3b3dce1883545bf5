// Who goes first, who waits, and who hears what.
#include "accounts/sync/team_previews.h"
#include "accounts/sync/test_devices.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

using Names = std::set<std::string>;
using Paths = std::vector<std::string>;
using Status = Enums::CloudSyncStatus;
using Enums::CloudSaveType;

struct SyncOperations : testing::Test {
    SyncOperations() {
        shop.Do([&] { team = shop.AddTeam("Lupi"); });
        for (const char* text : {"one", "two", "three"}) shop.Do([&] { kits.push_back(shop.AddKit(team, text)); });
        shop.Synchronise();
        shop.machine->http.ClearRequests();
    }
    // The IDs of saves, in the order in which the service was asked for them.
    std::vector<std::string> Order() {
        std::vector<std::string> order;
        for (const auto& request : shop.machine->http.Requests()) {
            if (!request.address.ends_with("RetrieveSave")) continue;
            const std::string& body = std::get<engine::HttpBytes>(request.body).bytes;
            order.push_back(body.substr(body.find("SaveId\":\"") + 9, 36));
        }
        return order;
    }
    void Download(const Device::Kit& kit, bool isUrgent = false) {
        const auto note = [this, id = kit->ID](const char* result) {
            return [this, id, result](const auto&) { answers.push_back(NameOf(id) + result); };
        };
        auto ask =
            isUrgent ? &CloudSyncManager::DownloadSingleSaveData : &CloudSyncManager::DownloadSinglePreviousRevision;
        (shop.sync->*ask)(kit->ID, team->ID, CloudSaveType::KIT, note(" came"), note(" failed"));
    }
    std::string NameOf(const std::string& id) {
        for (size_t i = 0; i < kits.size(); ++i)
            if (kits[i]->ID == id) return std::string(1, char('a' + i));
        return "?";
    }
    void Force(const Device::Kit& kit) {
        shop.sync->ForceCloudSyncSave(kit, [this, kit](bool isSuccess) {
            answers.push_back(NameOf(kit->ID) + (isSuccess ? " sent" : " not sent"));
        });
    }

    SyncWorld world;
    Device shop{world};
    Device::Team team;
    std::vector<Device::Kit> kits;
    Paths answers;
};

TEST_F(SyncOperations, TwoAtATimeAndUrgentOnesFirst) {
    shop.Do([&] {
        Download(kits[0]);
        Download(kits[1]);
        Download(kits[2], true);
    });
    shop.machine->http.HoldReplies(true);
    shop.Run(1);
    EXPECT_EQ(Order().size(), 2u);
    shop.machine->http.HoldReplies(false);
    shop.machine->http.ReleaseAll();
    shop.Rest();
    const auto order = Order();
    ASSERT_EQ(order.size(), 3u);
    EXPECT_EQ(order[0], kits[2]->ID);
    EXPECT_EQ(answers.size(), 3u);
}

TEST_F(SyncOperations, AllPreviewsOfATeamAreAskedFor) {
    SavedataTeam listed(team->ID);
    for (const auto& kit : {kits[0], kits[2]}) {
        const auto preview = std::make_shared<PreviewSaveData>(SaveFileInfo());
        preview->SaveID = kit->ID;
        preview->SaveType = CloudSaveType::KIT;
        listed.AddPreviewKit(preview);
    }
    shop.Do([&] { DownloadAllTeamPreviews(listed); });
    shop.Rest();
    EXPECT_THAT(Order(), testing::UnorderedElementsAre(kits[0]->ID, kits[2]->ID));
}

TEST_F(SyncOperations, EverybodyHearsBackOnce) {
    shop.Do([&] {
        Download(kits[0]);
        Download(kits[0]);  // takes the place of the first, which gets its answer
        Download(kits[1]);
        shop.Edit(kits[1], "edited");
        Force(kits[1]);  // the other way: the download is given up
    });
    shop.Rest();
    std::ranges::sort(answers);
    EXPECT_EQ(answers, (Paths{"a came", "a came", "b failed", "b sent"}));
    answers.clear();

    shop.Do([&] {               // a save that is being edited, one without its file, and one without a team
        shop.pictures.reset();  // nobody makes the file again
        shop.screens->edited = kits[0]->ID;
        shop.sync->FirstSyncNewRevision(kits[0], {}, [&](const auto&) { answers.push_back("a is open"); });
        shop.Edit(kits[2], "on no other disk");
        const std::string picture = kits[2]->defaultSubkit->uniforms[0]->ScreenshotFrontFileName;
        EXPECT_TRUE(engine::DeleteFile(shop.manager->GetFilePath(kits[2]->ID, team->ID, CloudSaveType::KIT, picture)));
        Force(kits[2]);
        shop.sync->DownloadSingleSaveData(kits[0]->ID, "gone", CloudSaveType::KIT, {},
                                          [&](const auto&) { answers.push_back("no team"); });
    });
    shop.Run(2);
    EXPECT_THAT(answers, testing::UnorderedElementsAre("a is open", "c not sent", "no team"));
    shop.Do([&] {
        EXPECT_EQ(FixableSaveManager::Self()->Count(), 1);
        shop.Edit(kits[2], "with a new picture");
        EXPECT_EQ(FixableSaveManager::Self()->Count(), 0) << "nothing is taken away from it";
    });
}

TEST_F(SyncOperations, AForcedUploadTakesTheEditAlongAndWaitsForItsSave) {
    shop.Do([&] {
        shop.Edit(kits[0], "first");
        shop.screens->edited = kits[0]->ID;  // open in an editor
        Force(kits[0]);
        EXPECT_EQ(shop.sync->GetTotalOperationCount(), 1);
        shop.Edit(kits[0], "second");
        Force(kits[0]);
        EXPECT_EQ(shop.sync->GetTotalOperationCount(), 2) << "one runs, one waits";
    });
    shop.Run(3);
    EXPECT_EQ(answers, (Paths{"a sent", "a sent"}));
    Device tablet(world);
    tablet.Synchronise();
    EXPECT_TRUE(tablet.Saves().contains("Lupi/Home: second"));
}

// What cannot go on is passed over; a team holds back what belongs to it.
TEST_F(SyncOperations, OneThatWaitsOrFailsHoldsBackNobodyElse) {
    shop.Do([&] {
        for (size_t i = 0; i < 3; ++i) shop.Edit(kits[i], "new " + std::to_string(i));
    });
    shop.network = [&](const engine::HttpRequest& request) {
        const auto* body = std::get_if<engine::HttpBytes>(&request.body);
        const bool isBad = body && request.address.ends_with("PutSave") && engine::Contains(body->bytes, kits[0]->ID);
        if (request.address.ends_with("RetrieveTOC")) shop.screens->edited = kits[1]->ID;
        return isBad ? engine::HttpReply::Answer(500) : world.Answer(request);
    };
    for (int pass = 0; pass < 5; ++pass) shop.Synchronise();
    EXPECT_EQ(kits[0]->Status, Status::EditedLocally);
    EXPECT_EQ(kits[1]->Status, Status::EditedLocally);
    EXPECT_EQ(kits[2]->Status, Status::Synced);
    EXPECT_EQ(std::ranges::count(TakeRequests(shop), "PutSave"), 1 + 3) << "three attempts, then it rests";
    EXPECT_EQ(shop.sync->GetFailedOperations().size(), 1u);
    EXPECT_EQ(shop.Do([&] { return shop.sync->GetSaveSyncStatus(*kits[0]); }), SaveUISyncStatus::Error);
    shop.Run(700);
    EXPECT_EQ(std::ranges::count(TakeRequests(shop), "PutSave"), 1) << "one more try every ten minutes";
    EXPECT_EQ(shop.sync->CountFailures(), 1);

    shop.network = [&](const engine::HttpRequest& request) { return world.Answer(request); };
    shop.screens->edited.clear();
    shop.Run(700);
    EXPECT_EQ(kits[0]->Status, Status::Synced);
    EXPECT_EQ(kits[1]->Status, Status::Synced);
    EXPECT_TRUE(shop.sync->GetFailedOperations().empty());
}

TEST_F(SyncOperations, AGuestSendsCopiesToAShop) {
    shop.SignOut();
    Device::Kit kit;
    int sent = 0, failed = 0;
    shop.Do([&] {
        kit = shop.AddKit(shop.AddTeam("Guests"), "mine");
        const auto send = [&](const std::string& target) {
            shop.sync->SendToStore(kit, target, [&] { ++sent; }, [&] { ++failed; });
        };
        send("1001");
        send("1001");
        send("nowhere");
        shop.sync->SendToStore(shop.manager->CurrentSavedata().GetTeamByKitID(kit->ID), "1001", {}, [&] { ++failed; });
        EXPECT_EQ(failed, 1) << "teams cannot be sent";
    });
    shop.Run(5);
    EXPECT_EQ(sent, 2);
    EXPECT_EQ(failed, 2);
    EXPECT_EQ(kit->WFStatus, WorkflowStatus::DEFAULT);
    shop.KillProgram();

    Device other(world);
    other.Synchronise();
    const auto inbox = other.FindTeam(GameplayManager::InboxTeamID);
    ASSERT_EQ(inbox->Kits.size(), 2u);
    const Device::Kit received = inbox->Kits[0];
    EXPECT_EQ(received->WFStatus, WorkflowStatus::INBOX);
    EXPECT_EQ(received->kitInfo, "mine");
    EXPECT_TRUE(other.Do([&] {
        return other.manager->FileExists(*received, received->defaultSubkit->uniforms[0]->ScreenshotFrontFileName);
    }));

    // Accepted into a team, it is no longer in the inbox, here or anywhere.
    other.Do([&] {
        other.sync->AcceptSaveFromInbox(
            [](const AcceptInbox_Response* answer) { EXPECT_EQ(answer->Results.ResultCode, 200); }, received->ID,
            team->ID);
        other.sync->SyncUserSavedata();
        EXPECT_FALSE(other.sync->IsRetrievingTOC()) << "passes wait";
    });
    other.Run(2);
    other.Synchronise();
    other.Synchronise();
    EXPECT_EQ(other.FindTeam(GameplayManager::InboxTeamID)->Kits.size(), 1u);
    EXPECT_TRUE(other.Saves().contains("Lupi/Home: mine"));
}

TEST_F(SyncOperations, ARequestCanBeCancelledUntilItsCommitIsAskedFor) {
    shop.SignOut();
    for (const char* step : {"PutSave", "EndTransaction"}) {
        std::shared_ptr<CloudSyncOperation> sending;
        shop.network = [&](const engine::HttpRequest& request) {
            if (sending && request.address.find(step) != std::string::npos) shop.sync->Cancel(sending);
            return world.Answer(request);
        };
        const auto note = [&](const char* result) {
            return [this, step, result] { answers.push_back(std::string(step) + result); };
        };
        shop.Do([&] {
            const auto kit = shop.AddKit(shop.AddTeam("Guests"), "mine");
            sending = shop.sync->SendToStore(kit, "1001", note(": sent"), note(": not sent"));
        });
        shop.Run(5);
    }
    EXPECT_EQ(answers, (Paths{"PutSave: not sent", "EndTransaction: sent"}));
}

TEST_F(SyncOperations, ANewRevisionIsReservedAndThenSent) {
    const std::string revisionID = engine::NewGuid();
    shop.Do([&] {
        kits[0]->WFStatus = WorkflowStatus::LAB_APPROVED;
        shop.Store(kits[0]);
    });
    shop.Synchronise();
    const auto request = [&](const std::string& id) {
        shop.Do([&] {
            shop.sync->RequestNewRevision_StartProcedure(
                kits[0], id,
                [&](const auto& parent, const std::string& newID) {
                    answers.push_back(NameOf(parent->GetID()) + (newID == id ? " reserved" : "?"));
                },
                [&](const std::string& reason) { answers.push_back(reason); });
        });
        shop.Run(1);
    };
    request(revisionID);
    shop.Do([&] {
        const auto revision = engine::json::CopyShared(*kits[0]);
        revision->ID = revisionID;
        revision->RevisionData = std::make_shared<RevisionData>(*kits[0], nullptr);
        revision->Status = Status::EditedLocally;
        team->AddKit(revision);
        shop.Edit(revision, "second try");
        shop.sync->FirstSyncNewRevision(
            revision, [&, revision](const auto& save) { answers.push_back(save == revision ? "sent" : "?"); },
            [&](const auto&) { answers.push_back("failed"); });
    });
    shop.Rest();
    request(engine::NewGuid());
    EXPECT_EQ(answers, (Paths{"a reserved", "sent", "REVISION_NOT_LATEST"}));
    shop.network = [](const engine::HttpRequest&) { return engine::HttpReply::Failure("off"); };
    request(engine::NewGuid());
    EXPECT_EQ(answers.back(), "NETWORK_ERROR_MESSAGE");
}

TEST_F(SyncOperations, CustomBundlesTravelAndMoveToo) {
    const auto bundle = std::make_shared<SavedataCustomBundle>();
    const auto custom = std::make_shared<SavedataCustom>();
    Device::Team other;
    shop.Do([&] {
        bundle->Name = "Away";
        custom->customID = engine::NewGuid();
        bundle->AddCustom(custom);
        team->AddCustomBundle(bundle);
        other = shop.AddTeam("Orsi");
        EXPECT_TRUE(StoreEdit(bundle));
    });
    shop.Synchronise();
    Device tablet(world);
    int arrived = 0;
    tablet.sync->OnCustomBundleDownloadCompleted.Add(nullptr, [&](const auto& received) {
        ++arrived;
        EXPECT_EQ(received->GetCustoms().at(0)->GetBundle(), received);
    });
    tablet.Synchronise();
    EXPECT_EQ(arrived, 1);
    EXPECT_TRUE(tablet.FindTeam(team->ID)->GetCustomBundleByID(bundle->ID));

    shop.Do([&] {
        const std::string base = shop.folder.Path() + "/files/1001/", below = "/CustomBundles/" + bundle->ID;
        EXPECT_TRUE(engine::MoveFolder(base, base + team->ID + below, base + other->ID + below));
        team->RemoveCustomBundle(bundle);
        other->AddCustomBundle(bundle);
        EXPECT_TRUE(StoreEdit(bundle));
    });
    shop.Synchronise();
    tablet.Synchronise();
    const auto isThere = [&](const Device::Team& where) {
        const std::string folder = tablet.folder.Path() + "/files/1001/" + where->ID + "/CustomBundles/" + bundle->ID;
        return tablet.FindTeam(where->ID)->ContainsCustomBundleByID(bundle->ID) && engine::FolderExists(folder);
    };
    EXPECT_TRUE(isThere(other));
    EXPECT_FALSE(isThere(team));
    TakeRequests(tablet);
    tablet.Synchronise();
    EXPECT_EQ(TakeRequests(tablet), Paths{"RetrieveTOC"});
}

TEST(WaitingOperations, AnUploadThatReplacesARevisionsFirstIsItsFirstToo) {
    CloudSyncOperationHolder holder;
    for (const bool isFirst : {true, false}) {
        const auto upload = std::make_shared<CloudSyncOperation>("R", "T", CloudSaveType::CUSTOMBUNDLE, nullptr,
                                                                 CloudSyncOperation::SyncOperation::Upload);
        upload->isNewRevisionFirstSync = isFirst;
        holder.AddToPerform(upload, false);
    }
    EXPECT_TRUE(holder.GetCloudSyncOperationToPerformBySaveID("R")->isNewRevisionFirstSync);
}

TEST_F(SyncOperations, TheServiceTellsWhichCodesBelongToWhichWorkflow) {
    size_t count = 0;
    shop.sync->GetCodePrefixBinding([&](const CodePrefixBinding_Payload& payload) { count = payload.Bindings.size(); });
    shop.Run(1);
    EXPECT_EQ(count, 5u);
}

}  // namespace
}  // namespace ostrel
