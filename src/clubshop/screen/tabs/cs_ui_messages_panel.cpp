#include "clubshop/screen/tabs/cs_ui_messages_panel.h"

#include "clubshop/rules/rights.h"
#include "clubshop/screen/club_shop_manager.h"

namespace ostrel {

void CSUIMessagesPanel::Compile() {
    const auto kit = ClubShopManager::Self()->GetSelectedKit();
    ShowThread(kit);
    const bool canWrite = ClubShopRights::CanSendMessage(ClubShopManager::User(), *kit);
    SetPanelInteractability(canWrite ? Writing::Text : Writing::Disabled);
}

bool CSUIMessagesPanel::AnswerReturnsToReview() {
    const KitFacts facts = ClubShopManager::Self()->GetFacts();
    return facts.status == WorkflowStatus::NEED_INFO && GetKitActions(facts).OffersReview();
}

void CSUIMessagesPanel::ConfirmChangeStatuswithMessage() {
    ClubShopManager::Self()->ChangeWorkflowFast();
}

}  // namespace ostrel
