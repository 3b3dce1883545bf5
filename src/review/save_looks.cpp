#include "review/save_looks.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/text/culture.h"
#include "engine/core/text/numbers.h"
#include "engine/ui/controls/badge.h"
#include "foundation/text_catalog.h"
#include "savedata/savedata_team.h"

namespace ostrel {

const char* BadgeKindOf(WorkflowStatus status) {
    switch (status) {
        case WorkflowStatus::WAITING_REVIEW:
        case WorkflowStatus::REVIEW:
            return "inReview";
        case WorkflowStatus::INBOX:
        case WorkflowStatus::COMMERCIAL_APPROVED:
        case WorkflowStatus::PATCHES_AVAILABLE:
            return "waitingForShop";
        case WorkflowStatus::NEED_INFO:
            return "changesRequested";
        case WorkflowStatus::LAB_APPROVED:
        case WorkflowStatus::CUSTOM_APPROVED:
        case WorkflowStatus::PUBLISHED:
        case WorkflowStatus::VISIBLE_IN_CLUBSHOP:
        case WorkflowStatus::COMPLETED:
            return "approved";
        case WorkflowStatus::IN_PRODUCTION:
        case WorkflowStatus::WAITING_PATCHES:
            return "inProduction";
        case WorkflowStatus::DELETED:
        case WorkflowStatus::REJECTED:
        case WorkflowStatus::INBOX_REFUSED:
        case WorkflowStatus::ERROR:
            return "refused";
        default:
            return "draft";
    }
}

const engine::BoxStyle& LookOfStatus(WorkflowStatus status) {
    return engine::Theme::Self().GetBox(BadgeKindOf(status) + std::string(" badge"))[0];
}

std::shared_ptr<RevisionData> RevisionDataOf(const SavedataBase& save) {
    std::shared_ptr<RevisionData> data;
    if (const auto* kit = dynamic_cast<const SavedataKit*>(&save)) data = kit->RevisionData;
    if (const auto* bundle = dynamic_cast<const SavedataCustomBundle*>(&save)) data = bundle->RevisionData;
    return IsRevision(data) ? data : nullptr;
}

void ShowRevisionNumber(engine::Badge& badge, int revisionNumber) {
    badge.GetObject().SetActive(revisionNumber > 0);
    if (revisionNumber > 0) badge.SetText(TextOf("REVISION") + "-" + engine::ToText(revisionNumber));
}

Sender SenderOf(const MessageEntry& message) {
    auto* user = ISignedInUser::Find();
    if (!user || message.SenderRole != user->GetOwnSenderRole()) return Sender::Other;
    return message.SenderUsername == user->GetOwnUsername() ? Sender::Own : Sender::Colleague;
}

const engine::BoxStyle& LookOfSender(Sender sender) {
    const char* box = sender == Sender::Own         ? "own message"
                      : sender == Sender::Colleague ? "colleague's message"
                                                    : "message";
    return engine::Theme::Self().GetBox(box)[0];
}

std::string SenderInfoOf(const MessageEntry& message) {
    return message.SenderName + " | " + message.SenderRole;
}

std::string SendDateOf(const MessageEntry& message) {
    const auto sent = engine::ParseDate(message.SendDate);
    return sent ? engine::Culture::Current().ShortDateTime(*sent) : std::string();
}

std::string CutName(const std::string& text, size_t units, const char* end) {
    return engine::TextLength(text) < units ? text : engine::TextHead(text, units) + end;
}

}  // namespace ostrel
