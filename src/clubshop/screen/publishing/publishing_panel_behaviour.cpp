#include "clubshop/screen/publishing/publishing_panel_behaviour.h"

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/kit_rules.h"
#include "clubshop/rules/kit_prices.h"
#include "clubshop/rules/publishing/online_shop.h"
#include "clubshop/screen/publishing/club_shop_publication_manager.h"
#include "engine/core/log.h"
#include "engine/ui/focus_links.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {

void CSRegisteredClubButton::Compile(const InfoClubZaruvev& club, std::function<void()> onClick) {
    m_clubID = club.club_id;
    clubName->SetText(club.team_name);
    notVisibleIcon->SetActive(club.is_visible == "0");
    Get<UI_ButtonBase>()->onClick.Add(this, std::move(onClick));
}

void CSRegisteredClubButton::RefreshSelectedUI(const std::string& selectedID, bool isFixed, UI_ButtonBase& goOn) {
    const bool isSelected = m_clubID == selectedID;
    Get<UI_ButtonBase>()->SetStyle(isSelected ? "card chosen" : "card");
    Get<UI_ButtonBase>()->SetInteractable(isSelected || !isFixed);
    engine::EnterGoesOn::Link(GetObject(), isSelected ? &goOn : nullptr);
}

void PublishingPanelBehaviour::OnWake() {
    continuePublishing->onClick.Add(this, &PublishingPanelBehaviour::OnContinuePressed);
    continuePublishing->takesFirstClickOnly = true;
    lowerBackButton->onClick.Add(this, &PublishingPanelBehaviour::OnLowerBackPressed);
    closePublishing->onClick.Add(this, [this] { AskToLeave([this] { Dismiss(); }); });
}

void PublishingPanelBehaviour::Show(std::shared_ptr<SavedataKit> kit, std::shared_ptr<SavedataKit> revisionParent) {
    Open();
    SetWaiting(false);
    m_kit = std::move(kit);
    m_club.reset();
    m_isClubFixed = IsClubFixed(*m_kit);
    m_clubButtons.clear();
    clubList->Content().DestroyChildren();
    loadingText->SetActive(true);
    noClubsText->SetActive(false);
    clubsFailure->SetActive(false);
    revisionAlertText->SetActive(m_kit->IsRevision());
    CompileProducts(revisionParent);
    PanelNavigation(PublishingPanel::ClubList);

    TurnToOtherWork();
    const auto fill = [this](const RegisteredClubsResponse& answer) {
        CompileRegisteredStoreList(GetClubsToPublishFor(*m_kit, answer.clubs));
    };
    const auto fail = [this](const std::string& error) {
        engine::Log("ERROR: " + error);
        loadingText->SetActive(false);
        clubsFailure->SetActive(true);
        Tell("NETWORK_ERROR_TITLE", "NETWORK_ERROR_MESSAGE");
    };
    Start(DownloaderManager::Self()->GetRegisteredClubsForPublishing(engine::Guard(WhileOpen(), fill),
                                                                     engine::Guard(WhileOpen(), fail)));
}

void PublishingPanelBehaviour::Dismiss() {
    Close([this] {
        if (!IsBuilt()) return;
        summaryPanel->Content().DestroyChildren();
        m_rows.clear();
        m_prices.reset();
        m_kit = nullptr;
    });
}

void PublishingPanelBehaviour::SetWaiting(bool isWaiting) {
    m_isWaiting = isWaiting;
    steps->SetInteractive(!isWaiting);
}

void PublishingPanelBehaviour::PanelNavigation(PublishingPanel panel) {
    m_panel = panel;
    m_suggestions.Drop();
    m_prices->Apply({});  // the next ones may be those of another club
    pricesFailure->SetActive(false);
    const bool showsPrices = panel == PublishingPanel::Summary;
    clubPanel->SetActive(!showsPrices);
    summaryPanel->GetObject().SetActive(showsPrices);
    continuePublishing->SetText(showsPrices ? TextOf("WF_PUBLISH") : TextOf("CONTINUE"));
    continuePublishing->SetIcon(showsPrices ? "earth" : "arrow-right");
    wizardTitle->SetText(showsPrices ? m_club->team_name : TextOf("CS_CLUB_SELECTION"));
    wizardSubtitle->SetText(showsPrices ? GetProductCountText(m_kit->KitProductsCount()) : m_kit->GetName(false));
    showsPrices ? AskForSuggestedPrices() : RefreshRegisteredClubsPanel();
}

void PublishingPanelBehaviour::OnContinuePressed() {
    if (m_panel == PublishingPanel::Summary) return Publish();
    // A shop that is open to buyers must not list what cannot be delivered yet.
    if (m_kit->WFStatus == WorkflowStatus::COMMERCIAL_APPROVED && m_club->is_visible == "1") {
        // Once the laboratory has made the patches, nobody could give them a price.
        if (!CheckUniformAndPatchPricesInSavedata(*m_kit)) return Tell("OSTREL_CUSTOM", "CS_MISSING_PRICE_ALERT");
        return ClubShopPublicationManager::Self()->WaitForPatches(m_kit);
    }
    PanelNavigation(PublishingPanel::Summary);
}

void PublishingPanelBehaviour::OnLowerBackPressed() {
    if (m_isWaiting) return;
    if (m_panel == PublishingPanel::ClubList) return Dismiss();
    AskToLeave([this] { PanelNavigation(PublishingPanel::ClubList); });
}

std::string PublishingPanelBehaviour::UnsavedWork() const {
    return IsOpen() && m_prices->HasTypedPrices() ? TextOf("EXIT_CONFIGURATOR_CONFIRM") : std::string();
}

// --- the club

void PublishingPanelBehaviour::CompileRegisteredStoreList(const RegisteredClubs& clubs) {
    loadingText->SetActive(false);
    noClubsText->SetActive(clubs.empty());
    for (const InfoClubZaruvev& club : clubs) {
        auto* button = engine::Instantiate(*clubButton, clubList->Content())->Get<CSRegisteredClubButton>();
        button->Compile(club, [this, club] { OnClubSelected(club); });
        m_clubButtons.push_back(button);
    }
    if (const InfoClubZaruvev* present = FindTargetClub(*m_kit, clubs)) {
        OnClubSelected(*present);
        clubList->ShowChild(m_clubButtons[static_cast<size_t>(present - clubs.data())]->GetObject());
        return;
    }
    RefreshRegisteredClubsPanel();
    if (!m_isClubFixed) return;
    const char* reason =
        m_kit->IsRevision() ? "NEW_REVISION_PREVIOUS_CLUB_MISSING_MODAL_MESSAGE" : "KIT_CLUB_MISSING_MODAL_MESSAGE";
    Tell(WhileOpen(), "NEW_REVISION_PREVIOUS_CLUB_MISSING_MODAL_TITLE",
         TextOf(reason, m_kit->CSTargetClubInfo->team_name), [this] { Dismiss(); });
}

void PublishingPanelBehaviour::OnClubSelected(const InfoClubZaruvev& club) {
    engine::Log("Selected club id: " + club.club_id);
    if (!HasTargetClub(*m_kit) || m_kit->CSTargetClubInfo->club_id != club.club_id) m_prices->TurnToOtherClub();
    m_club = club;
    m_kit->CSTargetClubInfo = std::make_shared<InfoClubZaruvev>(club);
    RefreshRegisteredClubsPanel();
}

void PublishingPanelBehaviour::RefreshRegisteredClubsPanel() {
    for (const auto& button : m_clubButtons)
        button->RefreshSelectedUI(m_club ? m_club->club_id : "", m_isClubFixed, *continuePublishing);
    inactiveClubDisclaimer->SetActive(m_club && m_club->is_visible != "1");
    continuePublishing->SetInteractable(m_club.has_value());
}

// --- the prices

engine::Object& PublishingPanelBehaviour::AddSection(const char* titleKey) {
    engine::Object& section = *engine::Instantiate(*priceSection, summaryPanel->Content());
    section.GetInChildren<UI_Text>()->SetText(TextOf(titleKey));
    return section;
}

void PublishingPanelBehaviour::CompileProducts(const std::shared_ptr<SavedataKit>& revisionParent) {
    summaryPanel->Content().DestroyChildren();
    summaryPanel->SetOffset({0, 0});
    m_rows.clear();
    FinalPrices& prices = m_prices.emplace(m_kit, revisionParent, OstrelUserManager::Self()->IsUKStore());

    if (!prices.Bundles().empty()) {
        engine::Object& section = AddSection("SUBKIT_CATEGORY_KIT");
        for (BundleRow& bundle : prices.Bundles()) {
            auto* row = engine::Instantiate(*bundleRow, section)->Get<CSFinalSummaryBundle>();
            row->Compile(prices, bundle);
            m_rows.push_back(row);
        }
    }
    using enum Enums::SubkitCategory;
    for (const auto& [category, titleKey] : {std::pair{KIT_TOPUP, "SUBKIT_CATEGORY_KIT_TOPUP"},
                                             {MERCHANDISE, "SUBKIT_CATEGORY_MERCHANDISE"},
                                             {OTHER, "SUBKIT_CATEGORY_OTHER"}}) {
        const std::vector<ProductRow*> products = prices.Section(category);
        if (products.empty()) continue;
        engine::Object& section = AddSection(titleKey);
        for (ProductRow* product : products) {
            auto* row = engine::Instantiate(*productRow, section)->Get<CSFinalSummaryProduct>();
            row->Compile(prices, *product, product->entry.IsRemoved() ? *revisionParent : *m_kit);
            m_rows.push_back(row);
        }
    }
    for (const auto& row : m_rows) row->onSwitched.Add(this, &PublishingPanelBehaviour::RefreshRows);
}

void PublishingPanelBehaviour::AskForSuggestedPrices() {
    RefreshRows();
    ModalManager::Self()->ShowLoadingPanel("CS_LOADING");
    const auto apply = [this, request = m_suggestions.Begin()](const std::optional<SuggestedPriceResponse>& answer) {
        ModalManager::Self()->HideLoadingPanel();
        if (!request) return;
        pricesFailure->SetActive(!answer);
        if (!answer) return Tell("NETWORK_ERROR_TITLE", "NETWORK_ERROR_MESSAGE");
        m_prices->Apply(SuggestedPricesDict(*answer));
        RefreshRows();
        if (m_prices->IsPriced()) return;
        const std::string reason = answer->status == "success" ? "" : engine::Replace(answer->message, "\\n", "\n");
        Tell("OSTREL_CUSTOM", engine::Trim(TextOf("CS_MISSING_PRICE_ALERT") + "\n\n" + reason));
    };
    // Not a routine of this screen: the loading panel must go whatever becomes of it.
    ClubShopPublicationManager::Self()->Start(
        OnlineShop::GetSuggestedPrices(MakeSuggestedPricesRequest(m_club->club_id, *m_kit), apply));
}

void PublishingPanelBehaviour::RefreshRows() {
    for (const auto& row : m_rows) row->Refresh();
    continuePublishing->SetInteractable(m_prices->IsPriced());
}

void PublishingPanelBehaviour::Publish() {
    // The press that ended the typing must not put a price on sale that the user has not seen.
    if (std::ranges::any_of(m_rows, [](const auto& row) { return row->IsTellingOfCorrection(); })) return;
    if (!m_prices->AreComplete()) return Tell("OSTREL_CUSTOM", "CS_MISSING_PRICE_ALERT");
    ClubShopPublicationManager::Self()->PublishKit(m_kit, m_club->club_id,
                                                   [this] { m_prices->CommitAllPricesFromInputFields(); });
}

}  // namespace ostrel
