#include "customflow/screen/cf_ui_messages_panel.h"

#include "central/manager/gameplay_manager.h"
#include "customflow/screen/custom_flow_behaviour.h"

namespace ostrel {

void CFUIMessagesPanel::Compile() {
    CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    if (!flow.Rights().CanSendMessage())
        SetPanelInteractability(Writing::Hidden);
    else if (GameplayManager::Self()->attachmentsManager.CheckAttachmentRulesContainsUploadLimits())
        SetPanelInteractability(Writing::TextAndFiles);
    else
        SetPanelInteractability(Writing::Text);
    ShowThread(flow.SelectedCustomBundle());
}

bool CFUIMessagesPanel::AnswerReturnsToReview() {
    const CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    return flow.Rights().status == WorkflowStatus::NEED_INFO && flow.CanSendToReview();
}

void CFUIMessagesPanel::ConfirmChangeStatuswithMessage() {
    CustomFlowBehaviour::Self()->ChangeWorkflowFast(WorkflowStatus::WAITING_REVIEW);
}

void CFUIMessagesPanel::OnMessageSent() {
    CustomFlowBehaviour::Self()->RefreshAttachmentTab();
}

void CFUIMessagesPanel::OpenAttachmentPanel(const std::string& fileName) {
    CustomFlowBehaviour::Self()->OnAttachmentsTabButtonClick(fileName);
}

}  // namespace ostrel
