// What a pass makes of the table of contents.
#include "accounts/sync/test_devices.h"
#include "central/manager/kit_copy.h"
#include "engine/core/files/digest.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

using Names = std::set<std::string>;
using Paths = std::vector<std::string>;
using Status = Enums::CloudSyncStatus;

struct SyncPass : testing::Test {
    SyncPass() {
        shop.Do([&] {
            team = shop.AddTeam("Lupi");
            kit = shop.AddKit(team, "first");
        });
        shop.Synchronise();
        TakeRequests(shop);
    }
    void Answer(const std::string& path, const engine::HttpReply& reply) {
        shop.network = [this, path, reply](const engine::HttpRequest& request) {
            return request.address.ends_with(path) ? reply : world.Answer(request);
        };
    }

    SyncWorld world;
    Device shop{world};
    Device::Team team;
    Device::Kit kit;
};

TEST_F(SyncPass, AReplyWithoutItsListIsNoEmptyCloud) {
    shop.Do([&] { shop.accounts->GetCurrentUserData()->Type = OstrelUserData::UserType::Lab; });
    shop.Do([&] { shop.accounts->GetCurrentUserData()->StoreID = "lab"; });
    for (const char* body :
         {"", "nonsense", "{}", R"({"Results":{"ResultCode":200}})", R"({"Results":{"ResultCode":200},"Payload":{}})",
          R"({"Payload":{"Saves":[]}})", R"({"Results":{"ResultCode":500},"Payload":{"Saves":[]}})"}) {
        Answer("RetrieveTOC", engine::HttpReply::Answer(200, body));
        shop.Synchronise();
        EXPECT_EQ(shop.Saves().size(), 2u) << body;
    }
    Answer("RetrieveTOC", engine::HttpReply::Answer(200, R"({"Results":{"ResultCode":200},"Payload":{"Saves":[]}})"));
    shop.Synchronise();
    EXPECT_TRUE(shop.Saves().empty()) << "the laboratory keeps nothing that it is not shown";
}

TEST_F(SyncPass, ASignInThatTheServiceHasForgottenIsRenewed) {
    const std::string forgotten = shop.Do([&] {
        shop.Edit(kit, "second");
        return shop.accounts->GetCurrentUserData()->Token();
    });
    shop.network = [&](const engine::HttpRequest& request) {
        const auto* body = std::get_if<engine::HttpBytes>(&request.body);
        const bool isOld = body && engine::Contains(body->bytes, forgotten);
        return isOld ? engine::HttpReply::Answer(401) : world.Answer(request);
    };
    shop.Synchronise();
    shop.Synchronise();
    Device tablet(world);
    tablet.Synchronise();
    EXPECT_EQ(tablet.Saves(), (Names{"Lupi", "Lupi/Home: second"}));
}

// The laboratory drops saves that are no longer its business, but no work of its own.
TEST_F(SyncPass, AnUnlistedTeamGoesOnlyWhenNothingIsLeftInIt) {
    struct Case {
        const char* name;
        std::function<void(Device&, const Device::Kit&)> prepare;
        bool stays;
    };
    const Case cases[] = {
        {"nothing special", [](Device&, const Device::Kit&) {}, false},
        {"open in an editor", [](Device& lab, const Device::Kit& kit) { lab.screens->edited = kit->ID; }, true},
        {"marked", [](Device&, const Device::Kit& kit) { kit->AvoidDeletionIfLocalOnly = true; }, true},
        {"with an unsent edit", [](Device& lab, const Device::Kit& kit) { lab.Edit(kit, "of the laboratory"); }, true},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        Device lab(world);
        lab.Synchronise();
        lab.Do([&] {
            OstrelUserData& user = *lab.accounts->GetCurrentUserData();
            user.Type = OstrelUserData::UserType::Lab;
            user.StoreID = "lab";
            each.prepare(lab, lab.FindKit(kit->ID));
        });
        lab.network = [](const engine::HttpRequest&) {
            return engine::HttpReply::Answer(200, R"({"Results":{"ResultCode":200},"Payload":{"Saves":[]}})");
        };
        lab.Synchronise();
        EXPECT_EQ(lab.Saves().size(), each.stays ? 2u : 0u);
        EXPECT_EQ(engine::FolderExists(lab.folder.Path() + "/files/1001/" + team->ID), each.stays);
    }
}

TEST_F(SyncPass, TheLaboratorysOwnDraftsTravelThoughItsTableLacksThem) {
    Device lab(world, "lara.lab");
    Device::Kit draft;
    lab.Do([&] { draft = lab.AddKit(lab.AddTeam("Trials"), "first"); });
    const auto uploads = [&] {
        TakeRequests(lab);
        lab.Synchronise();
        return std::ranges::count(TakeRequests(lab), "EndTransaction");
    };
    EXPECT_EQ(uploads(), 2);
    EXPECT_EQ(uploads(), 0);

    // On another device of the laboratory, to which the folder was copied.
    Device other(world, "lara.lab");
    ASSERT_TRUE(engine::CopyFolder(lab.folder.Path() + "/files/LAB", other.folder.Path() + "/files/LAB"));
    other.SignIn();
    other.Do([&] { other.Edit(other.FindKit(draft->ID), "second"); });
    other.Synchronise();
    other.Synchronise();
    EXPECT_EQ(uploads(), 0);
    EXPECT_EQ(lab.Saves(), (Names{"Trials", "Trials/Home: second"}));
    Device::Kit mistake;
    lab.Do(
        [&] { mistake = lab.AddKit(lab.FindTeam(lab.manager->CurrentSavedata().GetTeamByKitID(draft->ID)->ID), "x"); });
    EXPECT_EQ(uploads(), 1);
    lab.Do([&] { lab.Delete(mistake); });
    EXPECT_EQ(uploads(), 1) << "its deletion, too";
    EXPECT_EQ(uploads(), 0);
    EXPECT_EQ(lab.Saves(), (Names{"Trials", "Trials/Home: second"}));
    lab.Do([&] { lab.Edit(lab.FindKit(draft->ID), "third"); });
    EXPECT_EQ(uploads(), 1);
    other.Do([&] { other.Edit(other.FindKit(draft->ID), "fourth"); });
    other.Synchronise();
    EXPECT_TRUE(other.screens->conflict);
}

// A team that lacks saves cannot be deleted.
TEST_F(SyncPass, SavesThatOnlyTheCloudHasAreListedAsLongAsItHasThem) {
    world.Wait(200 * 86400);
    Device tablet(world);
    const auto countPreviews = [&] {
        tablet.Synchronise();
        return tablet.Do([&] {
            tablet.sync->FillTeamWithRelatedPreviewSaveData(team->ID);
            return tablet.FindTeam(team->ID)->GetPreviewKits().size();
        });
    };
    EXPECT_EQ(countPreviews(), 1u);
    shop.Do([&] { shop.Delete(kit); });
    shop.Synchronise();
    EXPECT_EQ(countPreviews(), 0u);
}

TEST_F(SyncPass, AReplyOfAnotherSaveReplacesNothing) {
    const Device::Kit other = shop.Do([&] { return shop.AddKit(team, "other"); });
    shop.Synchronise();
    shop.network = [&](engine::HttpRequest request) {
        std::string& body = std::get<engine::HttpBytes>(request.body).bytes;
        body = engine::Replace(body, kit->ID, other->ID);
        return world.Answer(request);
    };
    shop.Do([&] {
        shop.Edit(other, "not sent yet");
        shop.sync->DownloadSingleSaveData(kit->ID, team->ID, Enums::CloudSaveType::KIT, {}, {});
    });
    shop.Rest();
    EXPECT_EQ(shop.Saves(), (Names{"Lupi", "Lupi/Home: first", "Lupi/Home: not sent yet"}));
    EXPECT_EQ(shop.sync->CountFailures(), 1);
}

TEST_F(SyncPass, OnlyAFileThatIsCertainlyWrongIsRefused) {
    const std::string digest = engine::Md5Upper("back");
    const struct {
        std::string recorded, received;
        bool isTaken;
    } cases[] = {{digest, "<html>", false},
                 {digest + ".png", "<html>", false},
                 {"unknown", "", false},
                 {engine::ToLower(digest) + ".png", "back", true},
                 {"unknown", "back", true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.recorded + " " + each.received);
        shop.Do([&] {
            kit->defaultSubkit->uniforms[0]->ScreenshotBackFileName = "back.png";
            ASSERT_TRUE(shop.manager->SaveKitProductScreenshot(kit, "back.png", "back", each.recorded));
            shop.Store(kit);
        });
        shop.Synchronise();
        Device tablet(world);
        tablet.network = [&](const engine::HttpRequest& request) {
            const engine::HttpReply reply = world.Answer(request);
            return reply.body == "back" ? engine::HttpReply::Answer(200, each.received) : reply;
        };
        tablet.Synchronise();
        EXPECT_EQ(tablet.FindKit(kit->ID) != nullptr, each.isTaken);
        EXPECT_EQ(tablet.sync->CountFailures(), !each.isTaken);
    }
}

TEST_F(SyncPass, AnIDThatNamesNoFolderIsAFailedDownload) {
    Device tablet(world);
    tablet.network = [&](const engine::HttpRequest& request) {
        engine::HttpReply reply = world.Answer(request);
        reply.body = engine::Replace(reply.body, kit->ID, "../kit");
        return reply;
    };
    tablet.Synchronise();
    EXPECT_EQ(tablet.sync->CountFailures(), 1);
    for (const auto& request : tablet.machine->http.Requests())
        EXPECT_FALSE(engine::Contains(std::get<engine::HttpBytes>(request.body).bytes, "../kit"));
}

TEST_F(SyncPass, ATeamIsSyncingWhileAKitComesForTheFirstTime) {
    shop.Do([&] {
        shop.manager->DeleteLocalSaveData(kit);
        EXPECT_EQ(shop.sync->GetPropagatedTeamStatus(*team), SaveUISyncStatus::Synced);
        shop.sync->DownloadSingleSaveData(kit->ID, team->ID, Enums::CloudSaveType::KIT, {}, {});
        EXPECT_EQ(shop.sync->GetPropagatedTeamStatus(*team), SaveUISyncStatus::Syncing);
    });
}

TEST_F(SyncPass, AFileThatIsListedAndMissingIsFetched) {
    const std::string picture = kit->defaultSubkit->uniforms[0]->ScreenshotFrontFileName;
    Device tablet(world);
    tablet.Synchronise();
    tablet.Do([&] { tablet.Edit(tablet.FindKit(kit->ID), "first"); });  // the same picture, another record
    tablet.Synchronise();
    const std::string path = shop.folder.Path() + "/files/1001/" + team->ID + "/Kits/" + kit->ID + "/" + picture;
    ASSERT_TRUE(engine::FileExists(path) && engine::DeleteFile(path));
    Answer("RetrieveImage", engine::HttpReply::Answer(500));
    shop.Synchronise();
    shop.Do([&] {
        EXPECT_EQ(shop.sync->GetFailedOperations().size(), 1u);
        EXPECT_EQ(FixableSaveManager::Self()->Count(), 0) << "the cloud still has it";
    });
    shop.network = [this](const engine::HttpRequest& request) { return world.Answer(request); };
    shop.Synchronise();
    EXPECT_EQ(shop.Saves(), (Names{"Lupi", "Lupi/Home: first"}));

    ASSERT_TRUE(engine::DeleteFile(path));
    shop.Do([&] {
        kit->SetName("Away");
        shop.Store(kit);
    });
    shop.Synchronise();
    tablet.Synchronise();
    EXPECT_EQ(shop.Saves(), (Names{"Lupi", "Lupi/Away: first"}));
    EXPECT_EQ(tablet.Saves(), shop.Saves());

    ASSERT_TRUE(engine::DeleteFile(path));  // a copy lacks it, too
    shop.Do([&] {
        const auto copy = DuplicateKitToTeam(kit, team);
        copy->SetName("Copy");
        shop.Store(copy);
    });
    shop.Synchronise();
    tablet.Synchronise();
    EXPECT_EQ(tablet.Saves(), (Names{"Lupi", "Lupi/Away: first", "Lupi/Copy: first"}));
}

TEST_F(SyncPass, ACopyOfADesignGetsThePictureThatTheDiskHasLost) {
    const std::string stored = engine::Md5Upper("plan") + ".png";
    const auto bundle = shop.Do([&] {
        const auto made = shop.AddBundle(team, "plan");
        const auto design = std::make_shared<SavedataCustom>();
        design->customID = engine::NewGuid();
        design->SetupScreenshotFRONTSHIRT = stored;
        made->AddCustom(design);
        shop.Store(made);
        return made;
    });
    shop.Synchronise();
    shop.Do([&] {
        const auto path = shop.manager->GetFilePath(bundle->ID, team->ID, Enums::CloudSaveType::CUSTOMBUNDLE, stored);
        ASSERT_TRUE(engine::DeleteFile(path));
        ASSERT_TRUE(shop.manager->DuplicateSaveForBackup(bundle));
    });
    shop.Synchronise();
    shop.Do([&] {
        EXPECT_TRUE(shop.sync->GetFailedOperations().empty());
        EXPECT_EQ(shop.manager->ReadFile(*team->GetCustomBundles().back(), stored).bytes, "plan");
    });
}

TEST_F(SyncPass, AnswersThatCannotBeUsedEndTheOperation) {
    const std::string wrongKind = R"({"Results":{"ResultCode":200},"Payload":{},"FileInfo":{"SaveType":7}})";
    for (const char* path : {"RetrieveSave", "PutSave"}) {
        for (const std::string& body : {std::string(), std::string("<html>"), std::string("{}"), wrongKind}) {
            SCOPED_TRACE(std::string(path) + " " + body);
            shop.Do([&] { shop.Edit(kit, "edit"); });
            Answer(path, engine::HttpReply::Answer(200, body));
            shop.sync->ResetFailures();
            shop.Synchronise();
            EXPECT_EQ(shop.sync->GetTotalOperationCount(), 0);
        }
    }
}

TEST_F(SyncPass, NamesAreNoPartOfAddressesAndHeaders) {
    const std::string odd = "crest #1 100%?&\xC3\xA8.png";
    shop.Do([&] {
        kit->defaultSubkit->uniforms[0]->ScreenshotBackFileName = odd;
        ASSERT_TRUE(shop.manager->SaveKitProductScreenshot(kit, odd, "back", engine::Md5Upper("back")));
        shop.Store(kit);
    });
    shop.Synchronise();
    Device tablet(world);
    tablet.Synchronise();
    EXPECT_EQ(tablet.Do([&] { return tablet.manager->ReadFile(*tablet.FindKit(kit->ID), odd).bytes; }), "back");

    OstrelUserData& agent = *shop.accounts->GetCurrentUserData();
    agent.Type = OstrelUserData::UserType::Agent;
    agent.currentAgentStoreInfo = std::make_shared<StoreInfo>();
    agent.StoreName = "Shop\r\nX-Injected: 1";
    TakeRequests(shop);
    shop.Synchronise();
    EXPECT_EQ(TakeRequests(shop), Paths{});
}

TEST_F(SyncPass, SavesThatAreTheSameOnBothSidesCostOneQuestion) {
    shop.Do([&] {
        for (int i = 0; i < 30; ++i) shop.AddKit(team, "kit");
        shop.sync->passMilliseconds = -1;  // each save takes a frame of its own
    });
    shop.Synchronise();
    TakeRequests(shop);
    shop.Synchronise();
    EXPECT_EQ(TakeRequests(shop), Paths{"RetrieveTOC"});
}

}  // namespace
}  // namespace ostrel
