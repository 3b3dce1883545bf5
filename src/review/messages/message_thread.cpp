#include "review/messages/message_thread.h"

#include <algorithm>

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/is_stored.h"
#include "central/manager/save_file_path.h"
#include "central/manager/store_edit.h"
#include "central/manager/whose_turn.h"
#include "engine/core/files/digest.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/dialogs.h"

namespace ostrel {
namespace {

std::string ReaderName() {
    auto* user = ISignedInUser::Find();
    return user ? user->GetOwnUsername() : std::string();
}

std::shared_ptr<MessageEntry> MessageOfUser(std::string text) {
    auto* accounts = OstrelUserManager::Self();
    auto message = std::make_shared<MessageEntry>();
    message->SenderName = accounts->GetOwnSenderName();
    message->SenderUsername = accounts->GetOwnUsername();
    message->SenderRole = accounts->GetOwnSenderRole();
    message->SendDate = GameplayManager::GetCurrentUTCTimeString();
    message->Text = std::move(text);
    return message;
}

}  // namespace

bool AddMessage(const std::shared_ptr<SavedataBase>& save, const std::string& text, PendingAttachment attachment) {
    const std::string hash = attachment ? engine::Md5UpperOfFile(attachment.path) : std::string();
    if (!IsStored(save) || (attachment && hash.empty())) {
        Tell("ERROR_GENERIC", "ERROR_INTERNAL_GENERIC");
        return false;
    }
    AttachmentsManager& attachments = GameplayManager::Self()->attachmentsManager;
    const auto message = MessageOfUser(engine::Trim(text));
    if (attachment) {
        // Content that was attached before comes back under the name that it had then.
        const auto known = std::ranges::find(save->Attachments, hash, &AttachmentInfo::attachmentHash);
        if (known != save->Attachments.end()) attachment.fileName = (*known)->attachmentOriginalFileName;
        message->Text = engine::Trim(text + " " + attachment.fileName);
        message->AttachmentFileName = attachment.fileName;
        attachments.SaveAttachment(attachment.fileName, attachment.path, message->Text, save, false);
        if (!AttachmentsManager::IsAttachmentHashInsideSaveDataAttachmentsList(save, hash)) return false;
    }
    save->AddToMessageHistory(message, true);
    StoreEdit(save);  // what a full disk refuses is remembered
    return true;
}

bool RaiseReadMark(SavedataBase& save, int messageNumber) {
    const bool isNewReader = !save.MessageHistory->FindReader(ReaderName());
    return save.MessageHistory->SetReadMessages(ReaderName(), messageNumber) || isNewReader;
}

void StoreReadMarks(const std::shared_ptr<SavedataBase>& save) {
    if (IsStored(save)) GameplayManager::Self()->AddOrUpdateSave(save, TeamIDOfSave(*save), false, save->Status);
}

bool HasAttachmentOf(const MessageEntry& message, const SavedataBase& save) {
    const auto dateOf = [](const std::string& text) { return engine::ParseDate(text).value_or(engine::Instant{}); };
    const engine::Instant sent = dateOf(message.SendDate);
    const auto distance = [&](const AttachmentInfo& attachment) {
        const engine::Instant added = dateOf(attachment.attachmentDetails.sendingDate);
        return added < sent ? sent - added : added - sent;
    };
    const AttachmentInfo* nearest = nullptr;  // removed ones keep their record
    for (const auto& attachment : save.Attachments)
        if (attachment->attachmentOriginalFileName == message.AttachmentFileName &&
            (!nearest || distance(*attachment) < distance(*nearest)))
            nearest = attachment.get();
    return nearest && nearest->IsAttachmentActiveAndUsable();
}

int UnreadMessagesOf(const SavedataBase& save) {
    const SaveMessageHistory* history = save.MessageHistory.get();
    auto* user = ISignedInUser::Find();
    if (!history || !user) return 0;
    if (history->FindReader(ReaderName())) return history->GetUnreadMessages(ReaderName());
    if (!WaitsForUser(save)) return 0;
    const std::string ownSide = user->GetOwnSenderRole();
    return int(std::ranges::count_if(history->MessageList, [&](const auto& message) {
        return !message->IsWFStatusChange && message->SenderRole != ownSide;
    }));
}

}  // namespace ostrel
