#pragma once
#include "review/messages/message_panel_base.h"

namespace ostrel {

class CFUIMessagesPanel : public MessagePanelBase {
public:
    void Compile() override;

private:
    bool AnswerReturnsToReview() override;
    void ConfirmChangeStatuswithMessage() override;
    void OnMessageSent() override;
    void OpenAttachmentPanel(const std::string& fileName) override;
};

}  // namespace ostrel
