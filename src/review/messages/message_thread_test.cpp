#include "review/messages/message_thread.h"

#include <gtest/gtest.h>

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/manager_test.h"

namespace ostrel {
namespace {

struct ThreadTest : ManagerTest {
    ThreadTest() {
        machine.scene.AddChild("Accounts")->Add<OstrelUserManager>()->GetCurrentUserData()->Username = "anna";
        bundle->Status = Status::Synced;
    }
    PendingAttachment Pick(const std::string& name, const std::string& bytes) {
        const std::string path = engine::JoinPath(machine.application.DataFolder(), name);
        EXPECT_TRUE(engine::WriteFileAtomically(path, bytes));
        return {name, path};
    }
    std::shared_ptr<SavedataCustomBundle> OnDisk() { return Load()->GetCustomBundleByID("B"); }
};

TEST_F(ThreadTest, AMessageIsAnEditButAReadMarkIsNot) {
    bundle->MessageHistory->MessageList.assign(5, std::make_shared<MessageEntry>());
    EXPECT_TRUE(RaiseReadMark(*bundle, 2));
    EXPECT_FALSE(RaiseReadMark(*bundle, 1));
    StoreReadMarks(bundle);
    EXPECT_EQ(UnreadMessagesOf(*OnDisk()), 2);
    EXPECT_EQ(OnDisk()->Status, Status::Synced);

    ASSERT_TRUE(AddMessage(bundle, " Hello ", {}));
    EXPECT_EQ(OnDisk()->MessageHistory->MessageList.back()->Text, "Hello");
    EXPECT_EQ(UnreadMessagesOf(*OnDisk()), 0);
    EXPECT_EQ(OnDisk()->Status, Status::EditedLocally);
}

TEST_F(ThreadTest, WhoHasNeverLookedHasUnreadWhatOtherSidesWrote) {
    using enum WorkflowStatus;
    OstrelUserManager::Self()->GetCurrentUserData()->Type = OstrelUserData::UserType::Lab;
    for (const auto& [role, isChange] : {std::pair{"Aurora", false}, {"Aurora", true}, {"Lab", false}}) {
        const auto message = std::make_shared<MessageEntry>();
        message->SenderRole = role;
        message->IsWFStatusChange = isChange;
        kit->MessageHistory->MessageList.push_back(message);
    }
    kit->CSPatchWorkflow = Enums::CSPatchWorkflow::CSLAB;
    for (const auto& [status, unread] :
         {std::pair{DEFAULT, 0}, {WAITING_REVIEW, 1}, {REVIEW, 1}, {LAB_APPROVED, 0}, {PUBLISHED, 1}}) {
        kit->WFStatus = status;
        EXPECT_EQ(UnreadMessagesOf(*kit), unread) << engine::MemberName(status);
    }
    EXPECT_TRUE(RaiseReadMark(*kit, 2));
    EXPECT_EQ(UnreadMessagesOf(*kit), 0);
}

TEST_F(ThreadTest, AFileThatComesBackKeepsItsFirstName) {
    ASSERT_TRUE(AddMessage(bundle, "", Pick("crest.pdf", "crest")));
    manager->attachmentsManager.RemoveAttachment(bundle->Attachments[0], bundle, true);
    ASSERT_TRUE(AddMessage(bundle, "Again", Pick("final.pdf", "crest")));
    EXPECT_EQ(OnDisk()->MessageHistory->MessageList.back()->Text, "Again crest.pdf");
    EXPECT_EQ(OnDisk()->GetAllValidAttachmentOriginalFileNames(false), std::vector<std::string>{"crest.pdf"});
}

TEST_F(ThreadTest, AMessageLeadsToNoLaterFileOfTheSameName) {
    const auto hasFile = [this](size_t message) {
        return HasAttachmentOf(*bundle->MessageHistory->MessageList.at(message), *bundle);
    };
    ASSERT_TRUE(AddMessage(bundle, "First", Pick("crest.pdf", "old")));
    EXPECT_TRUE(hasFile(0));
    manager->attachmentsManager.RemoveAttachment(bundle->Attachments[0], bundle, true);
    EXPECT_FALSE(hasFile(0));
    machine.world.GetClock().utcNow = [] { return std::chrono::system_clock::now() + std::chrono::hours(1); };
    ASSERT_TRUE(AddMessage(bundle, "Second", Pick("crest.pdf", "new")));
    EXPECT_FALSE(hasFile(0));
    EXPECT_TRUE(hasFile(1));
}

TEST_F(ThreadTest, NoMessageNamesAFileThatIsNotThere) {
    const PendingAttachment picked = Pick("crest.pdf", "crest");
    ASSERT_TRUE(engine::DeleteFile(picked.path));
    EXPECT_FALSE(AddMessage(bundle, "Here", picked));
    EXPECT_TRUE(bundle->MessageHistory->MessageList.empty());
    EXPECT_TRUE(bundle->Attachments.empty());
}

}  // namespace
}  // namespace ostrel
