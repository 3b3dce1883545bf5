#include "review/messages/message_panel_base.h"

#include "central/manager/gameplay_manager.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "engine/platform/pickers.h"
#include "engine/ui/layout.h"
#include "foundation/dialogs/dialogs.h"
#include "review/frame/review_frame.h"
#include "review/review_entry.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {

void MessagePanelBase::OnWake() {
    sendMessageButton->onClick.Add(this, &MessagePanelBase::OnSendMessagePressed);
    inputArea->onSubmitted.Add(this, &MessagePanelBase::OnSendMessagePressed);
    sendAttachmentButton->onClick.Add(this, &MessagePanelBase::InsertAttachmentInMessage);
    attachmentUI->onClick.Add(this, [this] { SetPendingAttachment({}); });
    scroller->onScrolled.Add(this, &MessagePanelBase::SetAllVisibleCellsToRead);
    scroller->onAttachmentClick.Add(this, &MessagePanelBase::OpenAttachmentPanel);
}

void MessagePanelBase::OpenPanel(Action onComplete) {
    CSUIPanelBase::OpenPanel([this, onComplete] {
        SetAllVisibleCellsToRead();
        if (onComplete) onComplete();
    });
}

void MessagePanelBase::ClosePanel(Action onComplete) {
    StoreRaisedReadMark();
    CSUIPanelBase::ClosePanel(std::move(onComplete));
}

// --- the thread

void MessagePanelBase::ShowThread(std::shared_ptr<SavedataBase> save) {
    StoreRaisedReadMark();
    if (save != currentSavedata) {
        m_thread.Drop();
        inputArea->SetTextWithoutNotify({});
        SetPendingAttachment({});
    }
    currentSavedata = std::move(save);
    auto* user = ISignedInUser::Find();
    ShowRows(currentSavedata && user ? currentSavedata->MessageHistory->GetReadMessages(user->GetOwnUsername()) - 1
                                     : 0);
}

void MessagePanelBase::ShowRows(int firstRow) {
    engine::RebuildLayoutNow(GetObject());  // rows are measured at the list's width
    scroller->Show(currentSavedata, firstRow);
    noMessagesText->SetActive(currentSavedata && currentSavedata->MessageHistory->MessageList.empty());
    UpdateUnreadMessageNumber();
}

void MessagePanelBase::SetPanelInteractability(Writing writing) {
    writingLine->SetActive(writing != Writing::Hidden);
    inputArea->SetInteractable(writing >= Writing::Text);
    sendMessageButton->SetInteractable(writing >= Writing::Text);
    sendAttachmentButton->GetObject().SetActive(writing == Writing::TextAndFiles);
}

// --- read marks

void MessagePanelBase::SetAllVisibleCellsToRead() {
    constexpr float kRestSeconds = 0.5f;
    const int last = scroller->LastVisible();
    if (!IsShown() || !currentSavedata || last < 0) return;
    if (RaiseReadMark(*currentSavedata, last)) {
        m_isReadMarkUnstored = true;
        UpdateUnreadMessageNumber();
    }
    m_rest.Stop();
    if (m_isReadMarkUnstored) m_rest = Delayer::Seconds(this, kRestSeconds, [this] { StoreRaisedReadMark(); });
}

void MessagePanelBase::StoreRaisedReadMark() {
    if (std::exchange(m_isReadMarkUnstored, false)) StoreReadMarks(currentSavedata);
}

void MessagePanelBase::UpdateUnreadMessageNumber() {
    if (ReviewFrame* frame = Frame())
        frame->ShowUnreadMessages(currentSavedata ? UnreadMessagesOf(*currentSavedata) : 0);
}

// --- sending

bool MessagePanelBase::HasSomethingToSend() const {
    return currentSavedata && (m_attachment || !engine::IsBlank(inputArea->Text()));
}

std::string MessagePanelBase::UnsentMessage() const {
    return HasSomethingToSend() ? TextOf("REVIEW_MESSAGE_NOT_SENT") : std::string();
}

void MessagePanelBase::OnSendMessagePressed() {
    if (!HasSomethingToSend()) return;
    if (!AnswerReturnsToReview()) {
        SendMessage();
        return;
    }
    Ask(m_thread.Current(), {"REVIEW_ANSWER_TITLE", "REVIEW_ANSWER_MESSAGE", "CONFIRM", "CANCEL"}, [this] {
        if (SendMessage()) ConfirmChangeStatuswithMessage();
    });
}

bool MessagePanelBase::SendMessage() {
    if (!currentSavedata) engine::LogError("SaveData is null - Can't Send Message");
    if (!HasSomethingToSend()) return false;
    if (!AddMessage(currentSavedata, inputArea->Text(), m_attachment)) return false;
    ForgetFailuresOf(currentSavedata);
    inputArea->SetTextWithoutNotify({});
    SetPendingAttachment({});
    ShowRows(static_cast<int>(currentSavedata->MessageHistory->MessageList.size()));
    OnMessageSent();
    return true;
}

void MessagePanelBase::InsertAttachmentInMessage() {
    AttachmentsManager& attachments = GameplayManager::Self()->attachmentsManager;
    std::vector<std::string> endings;
    for (const std::string& extension : attachments.currentSupportedExtensionForUpload)
        endings.push_back("." + extension);
    const auto onPicked = [this](std::optional<std::string> path) {
        if (!path) return;
        const PendingAttachment picked{engine::FileName(*path), *path};
        GameplayManager::Self()->attachmentsManager.ShowPreviewOnUploadFile(
            currentSavedata, picked.fileName, picked.path,
            engine::Guard(m_thread.Current(), [this, picked] { SetPendingAttachment(picked); }), {});
    };
    engine::Application::Current().GetPickers().PickFile(endings, engine::Guard(m_thread.Current(), onPicked));
}

void MessagePanelBase::SetPendingAttachment(PendingAttachment attachment) {
    m_attachment = std::move(attachment);
    attachmentUI->SetText(m_attachment.fileName);
    attachmentUI->GetObject().SetActive(static_cast<bool>(m_attachment));
    sendAttachmentButton->SetInteractable(!m_attachment);
}

}  // namespace ostrel
