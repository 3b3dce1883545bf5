#include "savedata/base/savedata_base.h"

#include <gtest/gtest.h>

#include "savedata/fake_services.h"

namespace ostrel {
namespace {

using Sync = Enums::CloudSyncStatus;

class SavedataBaseTest : public testing::Test, public FakeSaveWorld {
protected:
    std::shared_ptr<SavedataKit> save = std::make_shared<SavedataKit>();

    std::shared_ptr<MessageEntry> Message(const std::string& sender, const std::string& date = "",
                                          bool change = false) {
        auto message = std::make_shared<MessageEntry>();
        message->SenderUsername = sender;
        message->SendDate = date;
        message->IsWFStatusChange = change;
        return message;
    }
    void AddFile(const std::string& name, const std::string& original = "", const std::string& fingerprint = "") {
        save->RelatedFileInfos.push_back(std::make_shared<RelatedFileInfo>(name, original));
        save->RelatedFileInfos.back()->FingerPrint = fingerprint;
    }
};

TEST_F(SavedataBaseTest, NamesCarryTheServersCode) {
    save->kitName = "Home";
    save->CodeFormatted = "A-57";
    EXPECT_EQ(save->GetName(false), "Home");
    EXPECT_EQ(save->GetFormattedCode(), "");
    save->Code = 0;
    EXPECT_EQ(save->GetName(false), "A-57 - Home");
    EXPECT_EQ(save->GetName(true), "Home");
    EXPECT_EQ(save->GetFormattedCode(), "A-57");
}

TEST_F(SavedataBaseTest, TakesCodesOfTheServer) {
    const auto update = [&](int code, const char* prefix, const char* formatted) {
        return save->UpdateSavedataCodeInfo({code, prefix, formatted});
    };
    EXPECT_TRUE(update(57, "A", "A-57"));
    EXPECT_EQ(save->CodePrefix, "");  // filled only by the server's own copy
    EXPECT_FALSE(update(57, "A", "A-57"));
    save->CodePrefix = "A";
    EXPECT_FALSE(update(57, "", "A-57"));
    EXPECT_EQ(save->CodePrefix, "A");
    EXPECT_TRUE(update(57, "B", "A-57"));
    EXPECT_EQ(save->CodePrefix, "B");
}

TEST_F(SavedataBaseTest, ALockedSaveTakesOnlySynced) {
    save->Status = Sync::Locked;
    save->SetCloudSyncStatus(Sync::EditedLocally);
    EXPECT_EQ(save->Status, Sync::Locked);
    save->SetCloudSyncStatus(Sync::Synced);
    EXPECT_EQ(save->Status, Sync::Synced);
}

TEST_F(SavedataBaseTest, TheFirstStampStays) {
    save->UpdateCloudSaveInfo("anna", "tablet-1", "Anna's tablet");
    now += std::chrono::hours(1);
    save->UpdateCloudSaveInfo("bruno", "desk-2", "Desk");
    EXPECT_EQ(save->CreationDate, "2024-03-01T12:00:00.0000000Z");
    EXPECT_EQ(save->CreationUser, "anna");
    EXPECT_EQ(save->CreationDeviceID, "tablet-1");
    EXPECT_EQ(save->ModificationDate, "2024-03-01T13:00:00.0000000Z");
    EXPECT_EQ(save->ModificationUser, "bruno");
    EXPECT_EQ(save->ModificationDeviceName, "Desk");
    save->SetOwnerUserID("shop-1", false);
    save->SetOwnerUserID("shop-2", false);
    EXPECT_EQ(save->OwnerID, "shop-1");
    save->SetOwnerUserID("shop-2", true);
    EXPECT_EQ(save->OwnerID, "shop-2");
}

TEST_F(SavedataBaseTest, WritingAMessageMakesAReader) {
    save->AddToMessageHistory(Message("anna"), false);
    EXPECT_EQ(save->MessageHistory->GetReadMessages("anna"), 0);
    EXPECT_EQ(save->MessageHistory->MessageReaders.size(), 1u);
    save->AddToMessageHistory(Message("anna"), true);
    EXPECT_EQ(save->MessageHistory->GetReadMessages("anna"), 2);
    EXPECT_EQ(save->MessageHistory->MessageReaders.size(), 1u);
}

TEST_F(SavedataBaseTest, LatestWorkflowChangeSkipsUnreadableDates) {
    const auto expect = [&](const char* date) {
        EXPECT_EQ(engine::ToUtcText(save->GetLatestWFStatusChangeDate()), date);
    };
    save->CreationDate = "yesterday";
    expect("0001-01-01T00:00:00.0000000Z");
    save->CreationDate = "2024-02-02T08:00:00.0000000Z";
    save->AddToMessageHistory(Message("a", "2024-03-03T08:00:00.0000000Z", false), false);
    save->AddToMessageHistory(Message("a", "2024-01-01T08:00:00.0000000Z", true), false);
    save->AddToMessageHistory(Message("a", "not a date", true), false);
    expect("2024-02-02T08:00:00.0000000Z");
    save->AddToMessageHistory(Message("a", "2024-02-03T08:00:00.0000000Z", true), false);
    expect("2024-02-03T08:00:00.0000000Z");
}

TEST_F(SavedataBaseTest, FindsFingerprintsOfFiles) {
    AddFile("a.png", "", "AA");
    AddFile("b.png");
    AddFile("b.png");
    EXPECT_EQ(save->GetFingerprintFromFilename("a.png"), "AA");
    EXPECT_EQ(save->GetFingerprintFromFilename("c.png"), "");
    EXPECT_FALSE(HasError("Fingerprint"));
    EXPECT_EQ(save->GetFingerprintFromFilename("b.png"), "");
    EXPECT_TRUE(HasError("Fingerprint is not updated for file b.png"));

    save->SetRelatedFileFingerprintUpdated("b.png", true, "BB");
    EXPECT_EQ(save->RelatedFileInfos[1]->FingerPrint, "BB");
    EXPECT_EQ(save->RelatedFileInfos[2]->FingerPrint, "BB");
    save->SetRelatedFileFingerprintUpdated("c.png", true, "CC");
    EXPECT_TRUE(HasError("c.png could not be found in KIT RelatedFileInfos"));
}

TEST_F(SavedataBaseTest, ListsCopiesOfFiles) {
    AddFile("A1B2.SVG", "crest.svg");
    AddFile("A1B2.png");
    AddFile("A1B2.SVG", "crest.svg");
    const auto vectors = save->GetRelatedFileInfos({"svg"}, true);
    ASSERT_EQ(vectors.size(), 1u);
    EXPECT_EQ(vectors[0]->TryGetOriginalFileNamePlusHash(), "crest_A1B2.SVG");
    vectors[0]->FileName = "changed";
    EXPECT_EQ(save->RelatedFileInfos[0]->FileName, "A1B2.SVG");
    EXPECT_EQ(save->GetRelatedFileInfos({}, false).size(), 3u);

    RelatedFileInfo unnamed("A1B2.svg");
    unnamed.OriginalFileName.clear();
    EXPECT_EQ(unnamed.TryGetOriginalFileNamePlusHash(), "A1B2.svg");
}

TEST(SaveMessageHistory, ReadCountsOnlyGrow) {
    SaveMessageHistory history;
    history.MessageList.resize(5, std::make_shared<MessageEntry>());
    EXPECT_EQ(history.GetUnreadMessages("anna"), 0);
    history.SetReadAllMessages("anna");
    EXPECT_TRUE(history.MessageReaders.empty());
    EXPECT_FALSE(history.SetReadMessages("anna", 0));
    EXPECT_TRUE(history.SetReadMessages("anna", 2));
    EXPECT_FALSE(history.SetReadMessages("anna", 1));
    EXPECT_EQ(history.GetUnreadMessages("anna"), 2);  // number 2 was the last one seen
    history.SetReadAllMessages("anna");
    EXPECT_EQ(history.GetUnreadMessages("anna"), 0);
    history.MessageList.resize(7, std::make_shared<MessageEntry>());
    EXPECT_EQ(history.GetUnreadMessages("anna"), 1);
}

TEST_F(SavedataBaseTest, RevisionsKnowTheirLine) {
    save->ID = "first";
    save->Code = 57;
    save->CodeFormatted = "A-57";
    save->RevisionData = std::make_shared<RevisionData>();  // read from a file: no parent, so no revision
    const auto first = save->CreateNewKitRevision("r1", false);
    EXPECT_EQ(first->RevisionData->RevisionNumber, 1);
    EXPECT_EQ(first->RevisionData->ParentRevisionNumber, 0);
    EXPECT_EQ(first->RevisionData->RootParentCode, 57);
    EXPECT_EQ(first->RevisionData->RevisionHistory.size(), 1u);

    const auto second = first->CreateNewKitRevision("r2", false);
    const RevisionData& revision = *second->RevisionData;
    EXPECT_EQ(revision.ParentID, "r1");
    EXPECT_EQ(revision.RevisionNumber, 2);
    EXPECT_EQ(revision.ParentRevisionNumber, 1);
    EXPECT_EQ(revision.RootParentID, "first");
    EXPECT_EQ(revision.RootParentCodeFormatted, "A-57");
    ASSERT_EQ(revision.RevisionHistory.size(), 2u);
    EXPECT_TRUE(revision.RevisionHistory[0]->IsOriginalParent());
    EXPECT_EQ(revision.RevisionHistory[1]->ID, "r1");
    EXPECT_EQ(revision.RevisionHistory[1]->ParentID, "first");
}

}  // namespace
}  // namespace ostrel
