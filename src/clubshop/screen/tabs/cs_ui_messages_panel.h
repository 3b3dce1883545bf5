#pragma once
#include "review/messages/message_panel_base.h"

namespace ostrel {

// The tab with the thread of the open kit.
class CSUIMessagesPanel : public MessagePanelBase {
public:
    void Compile() override;

private:
    bool AnswerReturnsToReview() override;
    void ConfirmChangeStatuswithMessage() override;
};

}  // namespace ostrel
