#include "customflow/rules/attachment_rows.h"

#include <gtest/gtest.h>

#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {
namespace {

TEST(AttachmentRows, EachFileStandsOnceWithItsLatestMessage) {
    SavedataCustomBundle bundle;
    for (const std::string name : {"unnamed", "crest", "sponsor", "removed"}) {
        AttachmentInfo& attachment = *bundle.Attachments.emplace_back(std::make_shared<AttachmentInfo>());
        attachment.attachmentFileName = "MD5" + name;
        attachment.attachmentOriginalFileName = name;
        attachment.attachmentDetails.attachmentMessage = "record";
        attachment.isAttachmentDeleted = name == "removed";
    }
    const auto write = [&](const char* text, const char* file, const char* date) {
        bundle.MessageHistory->MessageList.push_back(
            std::make_shared<MessageEntry>(MessageEntry{"", "", "", date, text, file, "", false, {}}));
    };
    write("first", "crest", "2026-05-01");
    write("by its stored name", "MD5sponsor", "2026-05-02");
    write("on the same date", "sponsor", "2026-05-02");
    write("later", "crest", "2026-05-03");
    write("gone", "removed", "2026-05-04");
    write("without a file", "", "2026-05-05");
    std::vector<std::string> rows;
    for (const MessageEntry& row : ListAttachments(bundle))
        rows.push_back(row.AttachmentFileName + " " + row.OriginalFileName + ": " + row.Text);
    EXPECT_EQ(rows, (std::vector<std::string>{"MD5sponsor sponsor: by its stored name", "MD5crest crest: later",
                                              "MD5unnamed unnamed: record"}));
}

}  // namespace
}  // namespace ostrel
