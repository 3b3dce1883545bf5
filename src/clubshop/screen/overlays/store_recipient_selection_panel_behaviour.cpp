#include "clubshop/screen/overlays/store_recipient_selection_panel_behaviour.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/ui/focus_links.h"
#include "foundation/dialogs/dialogs.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

namespace {

constexpr float kRecipientRowHeight = 64;

}  // namespace

void CSStoreRecipientButton::Compile(const StoreRecipientInfo& recipient, bool isSelected, bool takesInput,
                                     UI_ButtonBase& confirm, std::function<void()> onClick) {
    companyName->SetText(recipient.company_name);
    partnerID->SetText(recipient.business_partner_id);
    UI_ButtonBase& button = *Get<UI_ButtonBase>();
    button.SetStyle(isSelected ? "tile chosen" : "tile");
    button.SetInteractable(takesInput);
    engine::EnterGoesOn::Link(GetObject(), isSelected ? &confirm : nullptr);
    button.onClick.RemoveAll();
    button.onClick.Add(this, std::move(onClick));
}

void StoreRecipientSelectionPanelBehaviour::OnWake() {
    searchbar->onChanged.Add(this, [this](const std::string& name) { SearchBusinessPartnerByName(name); });
    confirmRecipient->onClick.Add(this, [this] {
        if (const Chosen onChosen = m_onChosen; onChosen && m_selected) onChosen(StoreRecipientInfo(*m_selected));
    });
    leaveRecipients->onClick.Add(this, [this] { Close(); });
}

void StoreRecipientSelectionPanelBehaviour::Show(const SavedataKit& kit, Chosen onChosen) {
    Open();
    m_onChosen = std::move(onChosen);
    m_selected.reset();
    m_recipients.clear();
    SearchBusinessPartnerByName({});
    searchbar->SetTextWithoutNotify({});
    searchbar->SetInteractable(false);
    loadingText->SetActive(true);
    OstrelUserManager::Self()->GetStoreRecipientsList(engine::Guard(
        WhileOpen(), [this, present = kit.RecipientBPID, isRevision = kit.IsRevision()](const auto* answer) {
            CompileStoreRecipientsList(answer, present, isRevision);
        }));
}

void StoreRecipientSelectionPanelBehaviour::CompileStoreRecipientsList(const StoreRecipientsListResponse* answer,
                                                                       const std::string& present, bool isRevision) {
    loadingText->SetActive(false);
    if (!answer || answer->StoreRecipients.empty())
        return Tell("CS_LAB_NULL_OR_EMPTY_RECIPIENT_LIST_TITLE", "CS_LAB_NULL_OR_EMPTY_RECIPIENT_LIST_MESSAGE");
    m_recipients = answer->StoreRecipients;
    const auto found = std::ranges::find(m_recipients, present, &StoreRecipientInfo::business_partner_id);
    const bool isKnown = !present.empty() && found != m_recipients.end();
    m_isLocked = isRevision && isKnown;
    searchbar->SetInteractable(true);
    SearchBusinessPartnerByName({});
    if (!isKnown) return;
    OnRecipientSelected(*found);
    recipients->JumpToDataIndex(static_cast<int>(found - m_recipients.begin()), 0.5f, 0.5f);
}

// With each letter: whoever goes on at once must not choose from the list as it was before.
void StoreRecipientSelectionPanelBehaviour::SearchBusinessPartnerByName(const std::string& name) {
    const std::string query = engine::Trim(name);
    m_matches.clear();
    for (const StoreRecipientInfo& recipient : m_recipients)
        if (query.empty() || engine::ContainsIgnoringCase(recipient.company_name, query))
            m_matches.push_back(recipient);
    const auto fill = [this](int index, engine::ListCell& cell) {
        const StoreRecipientInfo& recipient = m_matches[static_cast<size_t>(index)];
        const bool isSelected = m_selected && m_selected->business_partner_id == recipient.business_partner_id;
        cell.Get<CSStoreRecipientButton>()->Compile(recipient, isSelected, isSelected || !m_isLocked, *confirmRecipient,
                                                    [this, recipient] { OnRecipientSelected(recipient); });
    };
    recipients->SetRows(static_cast<int>(m_matches.size()), kRecipientRowHeight, recipients->cell, fill);
    UpdateConfirmButton();
}

void StoreRecipientSelectionPanelBehaviour::OnRecipientSelected(const StoreRecipientInfo& recipient) {
    engine::Log("Selected recipient bpid: " + recipient.business_partner_id);
    m_selected = recipient;
    recipients->RefreshActiveCells();
    UpdateConfirmButton();
}

// A supply goes only to somebody whom the list shows.
void StoreRecipientSelectionPanelBehaviour::UpdateConfirmButton() {
    confirmRecipient->SetInteractable(m_selected && std::ranges::count(m_matches, m_selected->business_partner_id,
                                                                       &StoreRecipientInfo::business_partner_id) > 0);
}

}  // namespace ostrel
