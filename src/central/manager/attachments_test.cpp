#include <gtest/gtest.h>

#include "central/manager/attachments_manager.h"
#include "central/manager/manager_test.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

struct AttachmentsTest : ManagerTest {
    FakeSignedInUser user;
    AttachmentsManager& attachments = manager->attachmentsManager;

    std::string Pick(const std::string& name, const std::string& bytes) {
        const std::string path = engine::JoinPath(machine.application.DataFolder(), name);
        EXPECT_TRUE(engine::WriteFileAtomically(path, bytes));
        return path;
    }
    bool Attach(const std::string& path, const std::string& message = "") {
        int successes = 0, failures = 0;
        attachments.SaveAttachment(
            engine::FileName(path), path, message, bundle, true, [&] { ++successes; }, [&] { ++failures; });
        EXPECT_EQ(successes + failures, 1);
        return successes == 1;
    }
};

TEST_F(AttachmentsTest, AFilePassesByItsTypeOrItsSize) {
    attachments.OverrideSupportedExtensionFromPlatformConfig({"pdf"});
    attachments.OverrideAttachmentMaxFileSizeFromPlatformConfig(2);
    attachments.OverrideAttachmentMaxFileSizeFromPlatformConfig(0);
    constexpr size_t kMostOfService = 60 << 20;
    for (const auto& [name, size, isSupported] : {std::tuple{"a.PDF", kMostOfService, true},
                                                  {"a.pdf", kMostOfService + 1, false},
                                                  {"a.pdf", size_t(0), false},
                                                  {"a.doc", size_t(2048), true},
                                                  {"a.doc", size_t(2049), false}})
        EXPECT_EQ(attachments.CheckIfAttachmentFileisSupported(name, std::string(size, 'x')), isSupported)
            << name << " " << size;
}

TEST_F(AttachmentsTest, AFileIsStoredUnderItsDigestAndOnlyOnce) {
    const std::string stored = engine::Md5Upper("crest") + ".pdf";
    ASSERT_TRUE(Attach(Pick("crest.pdf", "crest")));
    EXPECT_FALSE(Attach(Pick("again.pdf", "crest")));
    EXPECT_EQ(attachments.GetAttachmentConverted(bundle, stored), "crest");
    const auto onDisk = Load()->GetCustomBundleByID("B");
    EXPECT_EQ(onDisk->GetAllValidAttachmentOriginalFileNames(true), std::vector<std::string>{"crest.pdf"});
    EXPECT_EQ(onDisk->Status, Status::EditedLocally);
    EXPECT_TRUE(onDisk->RelatedFileInfoContains(stored));
}

TEST_F(AttachmentsTest, TheContentOfARemovedAttachmentBringsItsRecordAndFileBack) {
    const std::string stored = engine::Md5Upper("crest") + ".pdf";
    ASSERT_TRUE(Attach(Pick("crest.pdf", "crest")));
    attachments.RemoveAttachment(attachments.GetAttachmentInfoByFileName(stored, bundle), bundle, true);
    EXPECT_TRUE(Load()->GetCustomBundleByID("B")->GetAllValidAttachments(false).empty());
    ASSERT_TRUE(Attach(Pick("crest.ai", "crest")));
    EXPECT_EQ(bundle->GetAllValidAttachmentsFileNames(true), std::vector<std::string>{stored});
    EXPECT_EQ(attachments.GetAttachmentConverted(bundle, stored), "crest");
}

TEST_F(AttachmentsTest, AFailedCopyLeavesNoRecordInTheWayOfTheNextTry) {
    const std::string path = Pick("crest.pdf", "crest");
    const std::string obstacle =
        engine::JoinPath(layout.PathToCustomBundle(bundle, team, false), engine::Md5Upper("crest") + ".pdf");
    ASSERT_TRUE(engine::MakeFolder(obstacle));
    EXPECT_FALSE(Attach(path));
    EXPECT_TRUE(bundle->Attachments.empty());
    ASSERT_TRUE(engine::DeleteFolder(BaseFolder(), obstacle));
    EXPECT_TRUE(Attach(path));
}

TEST_F(AttachmentsTest, NamesOfASaveStayInsideItsFolder) {
    EXPECT_TRUE(IsThere("T/LOGO.png"));
    EXPECT_FALSE(attachments.GetAttachmentConverted(bundle, "../../LOGO.png"));
}

TEST_F(AttachmentsTest, ARecordIsAlsoFoundByTheNameOfItsContent) {
    ASSERT_TRUE(manager->SaveCustomBundleImageFromCloudSync("B", "T", "old name.svg", "vector"));
    bundle->Attachments = {std::make_shared<AttachmentInfo>("old name.svg", "old name.svg", "", "")};
    EXPECT_TRUE(attachments.GetAttachmentInfoByFileName(engine::Md5Upper("vector") + ".svg", bundle));
    EXPECT_FALSE(attachments.GetAttachmentInfoByFileName(engine::Md5Upper("other") + ".svg", bundle));
}

TEST_F(AttachmentsTest, OnlyWhoHoldsABundleMayDelete) {
    using User = OstrelUserData::UserType;
    std::string allowed;
    for (const User who : engine::AllMembers<User>())
        for (const WorkflowStatus status : engine::AllMembers<WorkflowStatus>()) {
            kit->WFStatus = bundle->WFStatus = status;
            EXPECT_FALSE(AttachmentsManager::CanSenderDeleteAttachmentByState(*kit, who));
            if (AttachmentsManager::CanSenderDeleteAttachmentByState(*bundle, who))
                allowed += engine::MemberName(who) + " " + engine::MemberName(status) + ", ";
        }
    EXPECT_EQ(allowed, "Store DEFAULT, Store NEED_INFO, Custom REVIEW, ");
}

}  // namespace
}  // namespace ostrel
