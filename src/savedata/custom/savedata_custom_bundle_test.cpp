/*
 * Checks how a bundle links its customs, answers outdated checks, makes copies and keeps its file
 * records in step. The fake handlers hold each question until the test calls Answer, so a test
 * decides in which order answers arrive and what happens in between. The fixture collects those
 * answers as short texts and builds customs that have a shirt. The last test needs neither the
 * fixture nor the handlers.
 */
#include "savedata/custom/savedata_custom_bundle.h"

#include <gtest/gtest.h>

#include "foundation/not_implemented.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

using Names = std::vector<std::string>;

// Answers when it is told to.
struct FakeHandler : ICustomOutdatedHandler {
    // Open questions, the oldest first.
    std::vector<std::function<void(bool)>> asked;
    bool hasUpdate = false;
    void IsOutdated(std::function<void(bool)> onComplete, bool) override { asked.push_back(std::move(onComplete)); }
    bool HasUpdateAvailable() override { return hasUpdate; }
    bool IsOutdatedForMaxLogosOnly() override { return false; }
    void RemoveProductEntry(CustomProductType) override {}
    void PerformPatchLogoMaxCountCheck(CustomProductType) override {}
    // Needs an open question. The callback leaves the queue before it runs, because it may start a
    // new check that puts another question to this same handler.
    void Answer(bool outdated) {
        const auto onComplete = std::move(asked.front());
        asked.erase(asked.begin());
        onComplete(outdated);
    }
};
// Keeps the handlers in the order they were made. A custom gets its handler when it is first asked
// and keeps it for later checks, so made[0] belongs to the custom that was asked first.
struct FakeHandlers : ICustomOutdatedHandlers {
    std::vector<std::shared_ptr<FakeHandler>> made;
    std::shared_ptr<ICustomOutdatedHandler> MakeHandler(const std::shared_ptr<SavedataCustom>&) override {
        return made.emplace_back(std::make_shared<FakeHandler>());
    }
};

class CustomBundleTest : public testing::Test, public FakeSaveWorld {
protected:
    std::shared_ptr<SavedataCustomBundle> bundle = std::make_shared<SavedataCustomBundle>();
    FakeHandlers handlers;
    Names answers;

    // The shirt entry must exist before AddLogo, which puts its patches on that product.
    std::shared_ptr<SavedataCustom> AddCustom() {
        auto custom = std::make_shared<SavedataCustom>();
        custom->CustomFlowInfo->AddProductInfo(
            std::make_shared<CustomProductInfo>(CustomProductType::SHIRT, glm::vec2(600, 800)));
        custom->ShirtProductID = "shirt";
        bundle->AddCustom(custom);
        return custom;
    }
    std::shared_ptr<CustomPatchInfo> AddLogo(SavedataCustom& custom, const std::string& file,
                                             const std::string& vector = "", const std::string& original = "") {
        auto patch = std::make_shared<CustomPatchInfo>();
        patch->LogoFileName = file;
        patch->VectorFileName = vector;
        patch->OriginalVectorFileName = original;
        custom.AddPatch(CustomProductType::SHIRT, patch);
        return patch;
    }
    Names Files() {
        Names names;
        for (const auto& file : bundle->RelatedFileInfos) names.push_back(file->FileName);
        return names;
    }
    // Notes "a+" for outdated and "a-" for not outdated. The name is captured by value, because
    // the answer may come long after this call has returned.
    void Ask(const std::string& who) {
        bundle->ContainsOutdatedCustom([=, this](bool outdated) { answers.push_back(who + (outdated ? "+" : "-")); },
                                       false);
    }
};

TEST_F(CustomBundleTest, EachCustomIsInItOnce) {
    const auto first = AddCustom();
    const auto second = AddCustom();
    // Adding a custom again moves it to the end instead of listing it twice.
    bundle->AddCustom(first);
    EXPECT_EQ(bundle->Customs, (std::vector{second, first}));
    EXPECT_EQ(first->GetBundle(), bundle);
    bundle->RemoveCustom(first);
    EXPECT_EQ(first->GetBundle(), nullptr);
    EXPECT_THROW(bundle->SetCSPatchWorkflow(Enums::CSPatchWorkflow::CSLAB), NotImplemented);
}

// Customs are asked one at a time. A "no" leads to the next custom, while the first "yes" settles
// the answer for the whole bundle.
TEST_F(CustomBundleTest, TheOutdatedCheckStopsAtTheFirst) {
    Ask("a");
    // Without customs the answer arrives before the call returns.
    EXPECT_EQ(answers, Names{"a-"});  // no customs
    answers.clear();
    for (int i = 0; i < 3; ++i) AddCustom();
    Ask("a");
    handlers.made[0]->Answer(false);
    EXPECT_TRUE(answers.empty());
    handlers.made[1]->Answer(true);
    EXPECT_EQ(answers, Names{"a+"});
    // The third custom was not asked, so no handler was made for it.
    EXPECT_EQ(handlers.made.size(), 2u);
}

// A second request starts the check again from the first custom, and the caller of the first one
// keeps waiting for the new result.
TEST_F(CustomBundleTest, OutdatedChecksThatMeetGiveOneRightAnswer) {
    AddCustom();
    AddCustom();
    Ask("a");
    handlers.made[0]->Answer(false);
    Ask("b");                         // while the second custom is being asked
    handlers.made[1]->Answer(false);  // belongs to the first check
    EXPECT_TRUE(answers.empty());
    // The restarted check has asked the first custom again, so this is the first answer that
    // counts for it.
    handlers.made[0]->Answer(false);
    EXPECT_TRUE(answers.empty());
    handlers.made[1]->Answer(true);
    // One result serves both callers, in the order in which they asked.
    EXPECT_EQ(answers, (Names{"a+", "b+"}));

    answers.clear();
    Ask("c");
    bundle->Customs.clear();
    // The new check finds no customs and answers at once, for "c" as well, whose question is still
    // open at the handler.
    Ask("d");
    EXPECT_EQ(answers, (Names{"c-", "d-"}));
    // This late "yes" belongs to the replaced check and must not produce a third answer.
    handlers.made[0]->Answer(true);
    EXPECT_EQ(answers.size(), 2u);
}

// The pending callback must neither keep the bundle alive nor touch it once it is gone; the caller
// then gets no answer.
TEST_F(CustomBundleTest, AnAnswerMayComeAfterTheBundle) {
    AddCustom();
    Ask("a");
    bundle.reset();
    handlers.made[0]->Answer(false);
    EXPECT_TRUE(answers.empty());
}

TEST_F(CustomBundleTest, RevisionsShowTheCodeOfTheirLine) {
    bundle->Code = -420;
    bundle->CodeFormatted = "A17";
    // With this Code nothing is shown, even though CodeFormatted is filled.
    EXPECT_EQ(bundle->GetSaveCodeToShow(), "");
    bundle->Code = 17;
    EXPECT_EQ(bundle->GetSaveCodeToShow(), "A17");
    EXPECT_EQ(bundle->GetRealSaveCode(), "");
    // A revision of a revision stays in the same line: it shows the first bundle's "A17" with its
    // own count, here 2. The code it was saved under, 345, is available only through
    // GetRealSaveCode.
    const auto revision = bundle->CreateNewCustomBundleRevision("r1", true)->CreateNewCustomBundleRevision("r2", true);
    revision->Code = 345;
    EXPECT_EQ(revision->GetSaveCodeToShow(), "A17-2");
    EXPECT_EQ(revision->GetRealSaveCode(), "345");
}

TEST_F(CustomBundleTest, CopiesTakeOverWhatTheyShould) {
    const auto custom = AddCustom();
    // The replaced file is set so that the revision can be seen to drop it.
    AddLogo(*custom, "logo.png", "new.svg")->ReplacedVectorFile = "old.svg";
    bundle->Name = "Home kit";
    bundle->Code = 17;
    bundle->CodeFormatted = "A17";
    bundle->Status = Enums::CloudSyncStatus::Locked;
    bundle->CreationDate = "2024-01-01T00:00:00.0000000Z";
    bundle->Attachments.push_back(std::make_shared<AttachmentInfo>());

    // A duplicate is a new order: it has no code and no customs, and remembers only the code it
    // came from.
    const auto duplicate = bundle->CreateNewBundleDuplicate();
    EXPECT_EQ(duplicate->Name, "copy Home kit");
    EXPECT_EQ(duplicate->Code, 0);
    EXPECT_EQ(duplicate->Status, Enums::CloudSyncStatus::EditedLocally);
    EXPECT_EQ(duplicate->duplicationOriginalSaveCode, "A17");
    EXPECT_TRUE(duplicate->Customs.empty());

    // With false the revision keeps the creation date of its source.
    const auto revision = bundle->CreateNewCustomBundleRevision("r1", false);
    EXPECT_EQ(revision->CreationDate, bundle->CreationDate);
    EXPECT_EQ(revision->Status, Enums::CloudSyncStatus::Disabled);
    EXPECT_EQ(revision->Code, -420);
    EXPECT_TRUE(revision->Attachments.empty());
    ASSERT_EQ(revision->Customs.size(), 1u);
    // The custom in the revision has the same ID but is another object, as the two different
    // bundles below prove.
    EXPECT_EQ(revision->Customs[0]->customID, custom->customID);
    EXPECT_EQ(revision->AllPatches()[0]->ReplacedVectorFile, "");
    EXPECT_EQ(revision->Customs[0]->GetBundle(), revision);
    EXPECT_EQ(custom->GetBundle(), bundle);
}

TEST_F(CustomBundleTest, RelatedFilesFollowCustomsAndAttachments) {
    const auto custom = AddCustom();
    // Both patches share "v.svg" and only the second brings an original name, so the result shows
    // which of them counts.
    AddLogo(*custom, "logo.png", "v.svg", "");
    AddLogo(*custom, "crest_20230105143000.png", "v.svg", "crest.svg");
    auto attachment = std::make_shared<AttachmentInfo>();
    attachment->attachmentFileName = "a.pdf";
    attachment->attachmentOriginalFileName = "order.pdf";
    bundle->Attachments.push_back(attachment);
    for (const char* name : {"logo_20230105143000.png", "crest.png", "old.png"})
        bundle->RelatedFileInfos.push_back(std::make_shared<RelatedFileInfo>(name));

    bundle->UpdateRelatedFileInfos(true);
    // Kept records come first, then the new names: logos, vector files, attachments. "logo.png"
    // gets its own record although the stamped one stays.
    EXPECT_EQ(Files(), (Names{"logo_20230105143000.png", "logo.png", "crest_20230105143000.png", "v.svg", "a.pdf"}));
    EXPECT_EQ(folders.deleted, (Names{"crest.png", "old.png"}));
    EXPECT_EQ(bundle->RelatedFileInfos[3]->OriginalFileName, "v.svg");  // as the first patch names it
    EXPECT_EQ(bundle->RelatedFileInfos[4]->OriginalFileName, "order.pdf");

    attachment->isAttachmentDeleted = true;
    // A custom of an old version makes the bundle keep all records, so even the deleted attachment
    // stays among the five. Back at version 2, the same update removes "a.pdf".
    custom->savedataVersion = 1;
    bundle->UpdateRelatedFileInfos(true);
    EXPECT_EQ(Files().size(), 5u);
    custom->savedataVersion = 2;
    bundle->UpdateRelatedFileInfos(true);
    EXPECT_EQ(folders.deleted.back(), "a.pdf");
}

// A time stamp or a different marker for generated text does not prevent a match. The record with
// the empty name is there to show that an empty search does not find it.
TEST_F(CustomBundleTest, FindsFilesUnderOlderNames) {
    for (const char* name : {"", "crest.png", "name_isgeneratedtext.png"})
        bundle->RelatedFileInfos.push_back(std::make_shared<RelatedFileInfo>(name));
    EXPECT_EQ(bundle->GetRelatedFileInfoByFilename("crest_20230105143000.png"), bundle->RelatedFileInfos[1]);
    EXPECT_EQ(bundle->GetRelatedFileInfoByFilename("name_gtxt.png"), bundle->RelatedFileInfos[2]);
    EXPECT_EQ(bundle->GetRelatedFileInfoByFilename(""), nullptr);
}

TEST_F(CustomBundleTest, LooksThroughItsCustoms) {
    const auto custom = AddCustom();
    const auto logo = AddLogo(*custom, "a.png");
    EXPECT_FALSE(bundle->ContainsOnlyVectorForPatchLogos());
    logo->GeneratedFromLogoLibrary = true;
    EXPECT_TRUE(bundle->ContainsOnlyVectorForPatchLogos());
    custom->SetupScreenshotFRONTSHIRT = "f.png";
    // One custom with this screenshot is enough.
    EXPECT_TRUE(bundle->IsScreenshotNameInMoreCustom("f.png"));
    // This first question also makes the handler, so made[0] may be used only after it.
    EXPECT_FALSE(bundle->ContainsUpdateAvailableCustom());
    handlers.made[0]->hasUpdate = true;
    EXPECT_TRUE(bundle->ContainsUpdateAvailableCustom());
}

// Passing Customs[0] hands over a reference into the very list that is rearranged. The order goes
// from "abc" to "bca", and removing the new first one leaves "ca".
TEST(CustomsOfABundle, AnElementOfTheOwnListCanBeAddedAndRemoved) {
    const auto bundle = std::make_shared<SavedataCustomBundle>();
    for (const char* id : {"a", "b", "c"}) {
        bundle->AddCustom(std::make_shared<SavedataCustom>());
        bundle->Customs.back()->customID = id;
    }
    // Lists the IDs in order, with "?" for a custom that does not point to this bundle.
    const auto linked = [&] {
        std::string ids;
        for (const auto& custom : bundle->Customs) ids += custom->GetBundle() == bundle ? custom->customID : "?";
        return ids;
    };
    bundle->AddCustom(bundle->Customs[0]);
    EXPECT_EQ(linked(), "bca");
    bundle->RemoveCustom(bundle->Customs[0]);
    EXPECT_EQ(linked(), "ca");
}

}  // namespace
}  // namespace ostrel
