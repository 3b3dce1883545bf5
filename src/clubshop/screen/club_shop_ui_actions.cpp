// The buttons and notices of the rail.
#include "clubshop/rules/rights.h"
#include "clubshop/screen/club_shop_manager.h"
#include "clubshop/screen/club_shop_ui.h"
#include "clubshop/screen/publishing/club_shop_publication_manager.h"

namespace ostrel {

namespace {

struct ButtonLook {
    const char* style;
    const char* icon;
};

ButtonLook LookOfStep(const KitButton& button) {
    if (button.textKey == "WF_REJECT") return {"danger", "close"};
    switch (button.change.targetStatus) {
        case WorkflowStatus::DEFAULT:
            return {"secondary", "undo"};
        case WorkflowStatus::NEED_INFO:
            return {"secondary", "comment-outline"};
        case WorkflowStatus::WAITING_REVIEW:
        case WorkflowStatus::REVIEW:
            return {"primary", "send"};
        case WorkflowStatus::WAITING_PATCHES:
            return {"primary", "truck-delivery"};
        default:
            return {"primary", "check"};
    }
}

ButtonLook LookOfButton(const KitButton& button) {
    switch (button.action) {
        case KitAction::ChangeStatus:
        case KitAction::ChooseRecipient:
            return LookOfStep(button);
        case KitAction::Publish:
            return {"primary", "earth"};
        case KitAction::SetVisible:
            return {"primary", "eye"};
        case KitAction::NewRevision:
        case KitAction::BackToLatest:
            return {"secondary", "history"};
        case KitAction::Restore:
            return {"secondary", "undo"};
        case KitAction::LabReset:
            return {"warning", "undo"};
        case KitAction::EnableFreeCustomization:
        case KitAction::DisableFreeCustomization:
            return {"secondary", "shape-polygon-plus"};
        default:
            return {"primary", "check"};
    }
}

}  // namespace

void ClubShopUI::RefreshContinueButtons() {
    ClubShopManager& shop = *ClubShopManager::Self();
    const auto kit = shop.GetSelectedKit();
    const engine::Owner question = m_question.Begin();
    const KitFacts facts = shop.GetFacts();
    KitActions actions = GetKitActions(facts);
    if (frame->CurrentPanelType() == ReviewPanels::MESSAGES) {
        actions = {.disclaimers = actions.disclaimers};
        if (ClubShopRights::CanSendMessage(shop.User(), *kit) &&
            ClubShopRights::CanShowMessageDeliveryDisclaimer(shop.User(), *kit))
            actions.disclaimers.insert(Disclaimer::MessageDelivery);
    }
    ShowActions(actions);
    const std::optional<KitButton>& next = actions.buttons[KitActions::Button1];
    const bool isReady = kit->WFStatus == WorkflowStatus::REVIEW ? facts.isReadyToApprove : facts.isReadyToSubmit;
    missingDataDisclaimer->SetActive(next && next->action != KitAction::None && !next->takesInput && !isReady);
    if (actions.question == KitActions::Question::None) return;

    const auto showWithAnswer = [this, kit, facts](bool answer) {
        KitFacts known = facts;
        known.answer = answer;
        if (kit->WFStatus == facts.status) ShowActions(GetKitActions(known));
    };
    ClubShopPublicationManager::Self()->AskOnlineShop(actions.question, kit, engine::Guard(question, showWithAnswer));
}

void ClubShopUI::ShowActions(const KitActions& actions) {
    for (size_t place = 0; place < actions.buttons.size(); ++place) {
        UI_ButtonBase& control = *clubshopButton[place];
        const std::optional<KitButton>& button = actions.buttons[place];
        control.GetObject().SetActive(button.has_value());
        control.onClick.RemoveAll();
        if (!button) continue;
        const ButtonLook look = LookOfButton(*button);
        control.SetStyle(look.style);
        control.SetIcon(look.icon);
        control.SetTextFromCatalog(button->textKey);
        control.SetInteractable(button->takesInput);
        control.onClick.Add(this, [button] { ClubShopManager::Self()->Perform(*button); });
    }
    ShowDisclaimers(actions.disclaimers);
}

void ClubShopUI::ShowDisclaimers(const std::set<Disclaimer>& disclaimers) {
    using enum Disclaimer;
    for (const auto& [disclaimer, notice] : {std::pair{MessageDelivery, messageDeliveryDisclaimer},
                                             {EditedByLab, editedByLabDisclaimer},
                                             {OutdatedKit, outdatedKitDisclaimer},
                                             {MissingName, missingNameDisclaimer},
                                             {FreeCustomizationAvailable, freeCustomizationAvailableDisclaimer},
                                             {LabFlowLostByOwnShop, labFlowLostByOwnShop},
                                             {LabFlowLostByOwner, labFlowLostByOwner},
                                             {MissingPrices, missingPricesDisclaimer},
                                             {NoRightToPublish, noRightToPublishDisclaimer}})
        notice->SetActive(disclaimers.contains(disclaimer));
}

}  // namespace ostrel
