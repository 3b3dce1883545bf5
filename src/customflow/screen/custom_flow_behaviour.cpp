#include "customflow/screen/custom_flow_behaviour.h"

#include "accounts/users/user_menu_behaviour.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/newer_products.h"
#include "central/manager/opening.h"
#include "customflow/rules/patch_looks.h"
#include "customflow/rules/requirements.h"
#include "customflow/screen/bundle_exports.h"
#include "customflow/screen/inbox_custom_flow_behaviour.h"
#include "engine/core/log.h"
#include "engine/gfx/text/tags.h"
#include "foundation/dialogs/dialogs.h"
#include "logos/library/logo_library_manager.h"
#include "patches/editor/patch_editor.h"
#include "review/review_host.h"
#include "review/save_looks.h"
#include "startup/content/connection.h"

namespace ostrel {
namespace {

std::string TitleOf(const SavedataCustomBundle& bundle) {
    const std::string code = bundle.GetSaveCodeToShow();
    return CutName(code.empty() ? bundle.Name : code + " - " + bundle.Name, 45, "...");
}

// The cloud has the revision, so its creation did succeed.
void RepairCreationFlag(SavedataCustomBundle& bundle) {
    if (!bundle.IsRevision() || bundle.Status != Enums::CloudSyncStatus::Synced) return;
    if (!std::exchange(bundle.RevisionData->CreationProcedureSuccess, true))
        engine::Log("Fixing CreationProcedure flag for Revision Bundle: " + bundle.Name + " - " + bundle.ID);
}

}  // namespace

void CustomFlowBehaviour::OnWake() {
    frame->onBack.Add(this, &CustomFlowBehaviour::OnBackButtonPressed);
    frame->onTabPressed.Add(this, &CustomFlowBehaviour::ShowTab);
    frame->onViewRevision.Add(
        this, [this](const ReviewFrame::Save& older) { AskToLeave([this, older] { OpenPreviousRevision(older); }); });
    pdfButton->onClick.Add(this, [this] { OfferBrochure(WhileOpen(), selectedCustomBundle); });
    downloadVectorButton->onClick.Add(this, [this] { DownloadVectorFiles(WhileOpen(), selectedCustomBundle); });
    followSuggestionsToggle->onChanged.Add(this, &CustomFlowBehaviour::OnSuggestionToggleClicked);
    suggestionsInfoButton->onClick.Add(
        this, [this] { Tell(this, std::string("Info"), "MODAL_SUGGESTION_INFO", {}, "MODAL_SUGGESTION_OK_BUTTON"); });
    for (size_t i = 0; i < customFlowButton.size(); ++i)
        customFlowButton[i]->onClick.Add(this, [this, i] { OnContinueWorkflowButtonPressed(i); });
}

// --- opening and closing

void CustomFlowBehaviour::SetupCFPanel(Bundle bundle, BundlePictures pictures) {
    Open();
    if (!IsAlive()) return;
    ClosePatchEditor();
    frame->CloseAll();
    TurnToOtherWork();
    selectedCustomBundle = std::move(bundle);
    m_pictures = std::move(pictures);
    m_extras.PopulateExtrasAndConstraintsDict(*selectedCustomBundle);
    RepairCreationFlag(*selectedCustomBundle);
    RefreshHeader();
    messageTab->Compile();
    RefreshAttachmentTab();
    ShowTab(ReviewPanels::DETAILS);
    TellWhatIsMissing();
}

void CustomFlowBehaviour::TellWhatIsMissing() const {
    if (!selectedCustomBundle->HasName()) return Tell("MISSING_NAME", "MISSING_NAME_MESSAGE");
    if (!CheckProductsCategories(*selectedCustomBundle))
        return Tell("FCC_INVALID_CATEGORY_TITLE", "FCC_INVALID_CATEGORY_MESSAGE");
    if (!Rights().CanSendMessage()) return;
    std::string withdrawn;
    for (const auto& custom : selectedCustomBundle->Customs)
        for (const auto& product : custom->GetCustomFlowInfo()->GetAllProductInfos()) {
            const CustomProductType type = product->ProductType;
            const auto names = NameWithdrawnChoices(*product, custom->GetProductID(type), m_extras);
            if (!names.empty())
                withdrawn += "\n- " + GetProductNameByProductType(*custom, type) + ": " + engine::Join(names, ", ");
        }
    if (!withdrawn.empty() && Connection::Self().HasNewerContent()) return TellOfNewerProducts();
    if (!withdrawn.empty()) Tell("OSTREL_CUSTOM", TextOf("CUSTOM_FLOW_WITHDRAWN") + "\n" + withdrawn);
}

void CustomFlowBehaviour::OnClose() {
    ClosePatchEditor();
    m_outdatedCheck.Drop();
    frame->CloseAll();
    modalExtras->OnCloseButtonPressed();
    messageTab->Clear();
    attachmentTab->ClearDisplayedAttachments();
    detailsTab->OnCloseCF();
    selectedCustomBundle = nullptr;
    m_pictures = {};
    m_buttons = {};
    m_olderRevisionID.clear();
}

void CustomFlowBehaviour::CloseCustomFlow(bool toggleSideMenu) {
    if (!selectedCustomBundle) return;
    Close();
    if (auto* inbox = InboxCustomFlowBehaviour::Self()) inbox->CompileInboxesList(true);
    if (auto* user = UserMenuBehaviour::Self()) user->SetNotificationBadges();
    if (auto* library = LogoLibraryManager::Self()) library->ClearLogoByHashCacheDictionaryAndRequestQueue();
    if (auto* host = IReviewHost::Find(); host && toggleSideMenu) host->ToggleSideMenu();
}

void CustomFlowBehaviour::OnBackButtonPressed() {
    Ask(WhileOpen(), BeforeLeaving({"CLOSE_CF_TITLE", "CLOSE_CF_MESSAGE", "CONTINUE", "BACK"}), [this] {
        CloseCustomFlow(true);
        if (auto* cloud = ISynchronisation::Find()) cloud->SyncUserSavedata();
    });
}

void CustomFlowBehaviour::StoreAndClose() {
    Opening::CallOff();  // of another revision, perhaps
    if (auto* inbox = InboxCustomFlowBehaviour::Self()) inbox->CloseInbox();
    CloseCustomFlow(false);
}

void CustomFlowBehaviour::RefreshOpenInbox() {
    if (auto* inbox = InboxCustomFlowBehaviour::Self()) inbox->CompileInboxesList(false);
}

// It counts as an older revision only once it has opened.
void CustomFlowBehaviour::OpenPreviousRevision(const ReviewFrame::Save& older) {
    m_latestRevisionID = selectedCustomBundle->ID;
    m_olderRevisionID = older->ID;
    if (!RefuseIfVersionTooOld()) OpenCustomFlowOnCustomBundle(older);
}

// --- what the screen shows

bool CustomFlowBehaviour::SaveCurrentCustomBundle() {
    return selectedCustomBundle && GameplayManager::Self()->attachmentsManager.StoreSave(selectedCustomBundle);
}

void CustomFlowBehaviour::RefreshFCCPanel() {
    if (!selectedCustomBundle) return;
    RefreshHeader();
    messageTab->Compile();
    detailsTab->Compile();
    RefreshAttachmentTab();
    RefreshContinueButtons();
}

void CustomFlowBehaviour::RefreshDetailsPanelOnEndEdit() {
    if (!selectedCustomBundle || detailsTab->HasSelection()) return;
    detailsTab->Compile();
    RefreshContinueButtons();
}

void CustomFlowBehaviour::RefreshAllPatchMissingDataIconsButton() {
    if (!selectedCustomBundle) return;
    detailsTab->RefreshPatchStatusIcons();
    RefreshContinueButtons();
}

void CustomFlowBehaviour::RefreshHeader() {
    frame->ShowSave(selectedCustomBundle, TitleOf(*selectedCustomBundle), IsPreviousRevision());
    SetDisplayedSaveCodes();
    followSuggestionsToggle->SetOnWithoutNotify(selectedCustomBundle->FollowSuggestions);
    followSuggestionsToggle->SetInteractable(Rights().CanEditFollowSuggestions());
}

void CustomFlowBehaviour::SetDisplayedSaveCodes() {
    const SavedataCustomBundle& bundle = *selectedCustomBundle;
    realSaveCodeLabel->GetObject().SetActive(bundle.IsRevision());
    realSaveCodeLabel->SetText(TextOf("CUSTOM_BUNDLE_SAVECODE_REAL", bundle.GetRealSaveCode()));
    originalSaveCodeLabel->GetObject().SetActive(!bundle.duplicationOriginalSaveCode.empty());
    originalSaveCodeLabel->SetText("<i>" + TextOf("CUSTOM_BUNDLE_SAVECODE_ORIGINAL") + "</i> <b>" +
                                   engine::EscapeTags(bundle.duplicationOriginalSaveCode) + "</b>");
}

void CustomFlowBehaviour::OnSuggestionToggleClicked(bool isOn) {
    if (isOn) Tell(this, "MODAL_WARINING_TITLE", "MODAL_WARINING_TEXT", {}, "MODAL_WARINING_OK");
    selectedCustomBundle->SetFollowSuggestions(isOn);
    SaveCurrentCustomBundle();
    RefreshFCCPanel();
}

// --- tabs

void CustomFlowBehaviour::ShowTab(ReviewPanels tab) {
    if (!selectedCustomBundle) return;
    if (tab == ReviewPanels::MESSAGES) messageTab->Compile();
    frame->PanelNavigation(tab);
    RefreshContinueButtons();
}

void CustomFlowBehaviour::OnAttachmentsTabButtonClick(const std::string& fileName) {
    attachmentTab->currentSelectedAttachmentFileName = fileName;
    ShowTab(ReviewPanels::ATTACHMENTS);
}

void CustomFlowBehaviour::RefreshAttachmentTab() {
    const bool hasAttachments = !selectedCustomBundle->GetAllValidAttachments(false).empty();
    if (!hasAttachments && frame->CurrentPanelType() == ReviewPanels::ATTACHMENTS) ShowTab(ReviewPanels::MESSAGES);
    frame->ShowTab(ReviewPanels::ATTACHMENTS, hasAttachments);
}

}  // namespace ostrel
