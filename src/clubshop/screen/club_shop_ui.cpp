#include "clubshop/screen/club_shop_ui.h"

#include "accounts/users/ostrel_user_manager.h"
#include "clubshop/rules/rights.h"
#include "clubshop/rules/workflow_kinds.h"
#include "clubshop/screen/club_shop_manager.h"
#include "engine/ui/group.h"
#include "engine/ui/interface.h"
#include "foundation/dialogs/dialogs.h"
#include "review/save_looks.h"

namespace ostrel {

namespace {

std::string LocalDayOf(const std::string& utcText) {
    const auto date = engine::ParseDate(utcText);
    return date ? engine::FormatDate(*date, "yyyy-MM-dd", engine::Zone::Local) : std::string();
}

}  // namespace

void ClubShopUI::OnWake() {
    const auto onPress = [this](UI_ButtonBase& button, void (ClubShopManager::*action)()) {
        button.onClick.Add(this, [action] { (ClubShopManager::Self()->*action)(); });
    };
    onPress(*downloadVectorButton, &ClubShopManager::ExportVectorsProcedure);
    onPress(*pdfButton, &ClubShopManager::DownloadPDFProcedure);
    onPress(*editKitButton, &ClubShopManager::WantToLoadKitInKitBuilder);
    onPress(*patchWorkflowButton, &ClubShopManager::ChoosePatchWorkflow);
    frame->onBack.Add(this, &ClubShopUI::OnBackButtonPressed);
    frame->onTabPressed.Add(this, &ClubShopUI::OpenTab);
    frame->onViewRevision.Add(this, [this](const ReviewFrame::Save& revision) {
        AskToLeave([kit = std::static_pointer_cast<SavedataKit>(revision)] {
            ClubShopManager::Self()->OpenPreviousRevision(kit);
        });
    });
}

void ClubShopUI::ShowKit() {
    Open();
    SetWaiting(false);
    summaryTab->Compile();
    frame->PanelNavigation(ReviewPanels::SUMMARY);
    RefreshClubshopPanel();
    ClubShopManager::Self()->CheckKitValidityAndShowModal();
}

void ClubShopUI::OnClose() {
    m_question.Drop();
    messageTab->Clear();
    frame->CloseAll();
}

void ClubShopUI::SetWaiting(bool isWaiting) {
    if (isWaiting) engine::Interface::Of(GetWorld()).GetFocus().Select(nullptr);
    frame->GetObject().GetOrAdd<engine::Group>()->SetInteractive(!isWaiting);
    waitingCover->SetActive(isWaiting);
}

void ClubShopUI::OnBackButtonPressed() {
    Ask(WhileOpen(), BeforeLeaving({"CLOSE_CS_TITLE", "CLOSE_CS_MESSAGE", "CONTINUE", "BACK"}),
        [] { ClubShopManager::Self()->CloseClubShop(true); });
}

void ClubShopUI::OpenTab(ReviewPanels tab) {
    frame->PanelNavigation(tab);
    RefreshContinueButtons();
}

void ClubShopUI::RefreshClubshopPanel() {
    ClubShopManager& shop = *ClubShopManager::Self();
    const auto kit = shop.GetSelectedKit();
    frame->ShowSave(kit, CutName(kit->GetName(false), 45, " ..."), shop.IsPreviousRevision());
    messageTab->Compile();
    detailsTab->Compile();

    const bool canChoose = ClubShopRights::CanChangePatchWorkflow(shop.User(), *kit);
    patchWorkflowButtonLabel->SetText(NameOfWorkflow(kit->CSPatchWorkflow));
    patchWorkflowButton->SetInteractable(canChoose);
    patchWorkflowArrow->SetActive(canChoose);
    editKitButton->GetObject().SetActive(ClubShopRights::IsOfferedKitBuilder(shop.User(), *kit));
    editKitOutdatedIcon->SetActive(kit->isOutdated);

    RefreshContinueButtons();
    ShowOwnerInfo();
}

void ClubShopUI::ShowOwnerInfo() {
    const SavedataKit& kit = *ClubShopManager::Self()->GetSelectedKit();
    infoNameAuthor->SetText((kit.FromInbox ? "STS " : "") + TextOf("CS_INFO_AUTHOR"));
    nameAuthor->SetText(kit.FromInbox ? kit.STSInfo->user_Name + " " + kit.STSInfo->user_Surname
                                      : engine::Replace(kit.CreationUser, "_", " "));
    creationDateAuthor->SetText(LocalDayOf(kit.CreationDate));
    lastEditAuthor->SetText(LocalDayOf(kit.ModificationDate));
    const auto orDash = [](const std::string& text) { return text.empty() ? "–" : text; };
    recipientName->SetText(orDash(kit.RecipientCompanyName));
    recipientBPID->SetText(orDash(kit.RecipientBPID));
    const auto owner = OstrelUserManager::Self()->GetShopByShopID(kit.OwnerID);
    recipientInfo->SetActive(
        ClubShopRights::IsSupplyLabRecipientRequiredForThisBrochureOwner(ClubShopManager::User(), kit, owner.get()));
}

void ClubShopUI::RefreshPrices() {
    summaryTab->RefreshPrices();
    detailsTab->RefreshPrices();
}

void ClubShopUI::ShowChangedPatches() {
    detailsTab->Compile();
    OpenTab(ReviewPanels::DETAILS);
}

}  // namespace ostrel
