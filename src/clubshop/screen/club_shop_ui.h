#pragma once
#include "clubshop/rules/action_table.h"
#include "clubshop/screen/tabs/cs_ui_details_panel.h"
#include "clubshop/screen/tabs/cs_ui_messages_panel.h"
#include "clubshop/screen/tabs/cs_ui_summary_panel.h"
#include "foundation/screens/screen.h"
#include "review/frame/review_frame.h"

namespace ostrel {

// The screen on which a kit is reviewed. It shows what ClubShopManager holds, and forwards what the user does.
class ClubShopUI : public Screen<ClubShopUI>, public engine::TakesCancel {
public:
    void ShowKit();  // all anew, on the summary
    void Leave() {
        Close([this] { summaryTab->Clear(), detailsTab->Clear(); });
    }
    void SetWaiting(bool isWaiting);  // meanwhile it takes no input

    void RefreshClubshopPanel();
    void RefreshContinueButtons();
    void RefreshPrices();
    void RefreshSummary() { summaryTab->Compile(); }  // with the totals of its sections
    void ShowChangedPatches();

    void OnWake() override;
    void OnClose() override;
    std::string UnsavedWork() const override { return IsOpen() ? messageTab->UnsentMessage() : std::string(); }
    bool OnCancel() override { return waitingCover->IsActive(); }  // or it would reach the inbox behind

private:
    void OnBackButtonPressed();
    void OpenTab(ReviewPanels tab);
    void ShowOwnerInfo();

    void ShowActions(const KitActions& actions);
    void ShowDisclaimers(const std::set<Disclaimer>& disclaimers);

    UI_PARTS(ReviewFrame, frame);
    UI_PARTS(CSUISummaryPanel, summaryTab);
    UI_PARTS(CSUIDetailsPanel, detailsTab);
    UI_PARTS(CSUIMessagesPanel, messageTab);
    UI_PARTS(UI_ButtonBase, downloadVectorButton, pdfButton, editKitButton, patchWorkflowButton);
    UI_PARTS(UI_Text, patchWorkflowButtonLabel, infoNameAuthor, nameAuthor, creationDateAuthor, lastEditAuthor,
             recipientName, recipientBPID);
    UI_PARTS(engine::Object, editKitOutdatedIcon, patchWorkflowArrow, recipientInfo, waitingCover);
    UI_PARTS(engine::Object, messageDeliveryDisclaimer, editedByLabDisclaimer, outdatedKitDisclaimer,
             missingNameDisclaimer, freeCustomizationAvailableDisclaimer, labFlowLostByOwnShop, labFlowLostByOwner,
             missingDataDisclaimer, missingPricesDisclaimer, noRightToPublishDisclaimer);
    UI_PARTS(engine::Numbered<UI_ButtonBase>, clubshopButton);

    engine::LatestRequest m_question{this};  // to the online shop, for the buttons as they are now
};

}  // namespace ostrel
