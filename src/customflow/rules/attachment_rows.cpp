#include "customflow/rules/attachment_rows.h"

#include <algorithm>

#include "savedata/base/savedata_base.h"

namespace ostrel {
namespace {

MessageEntry RowOf(const AttachmentInfo& attachment, MessageEntry message) {
    message.AttachmentFileName = attachment.attachmentFileName;
    message.OriginalFileName = attachment.attachmentOriginalFileName;
    return message;
}

MessageEntry MessageFromRecord(const AttachmentDetails& details) {
    MessageEntry message;
    message.SenderName = details.senderStoreName;
    message.SenderUsername = details.senderUserName;
    message.SenderRole = details.senderRole;
    message.SendDate = details.sendingDate;
    message.Text = details.attachmentMessage;
    return message;
}

}  // namespace

std::vector<MessageEntry> ListAttachments(const SavedataBase& save) {
    const auto attachments = save.GetAllValidAttachments(false);
    std::vector<MessageEntry> rows;
    const auto findRow = [&](const AttachmentInfo& attachment) {
        return std::ranges::find(rows, attachment.attachmentFileName, &MessageEntry::AttachmentFileName);
    };
    for (const auto& message : save.MessageHistory->MessageList) {
        const std::string& name = message->AttachmentFileName;
        const auto named = std::ranges::find_if(attachments, [&](const auto& attachment) {
            return attachment->attachmentFileName == name || attachment->attachmentOriginalFileName == name;
        });
        if (name.empty() || named == attachments.end()) continue;
        if (const auto earlier = findRow(**named); earlier != rows.end()) {
            if (engine::ParseDate(message->SendDate) <= engine::ParseDate(earlier->SendDate)) continue;
            rows.erase(earlier);
        }
        rows.push_back(RowOf(**named, *message));
    }
    for (const auto& attachment : attachments)
        if (findRow(*attachment) == rows.end())
            rows.push_back(RowOf(*attachment, MessageFromRecord(attachment->attachmentDetails)));
    return rows;
}

}  // namespace ostrel
