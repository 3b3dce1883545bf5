#include "customflow/screen/details/cf_ui_modal_extras.h"

#include "customflow/screen/custom_flow_behaviour.h"
#include "engine/core/log.h"
#include "foundation/text_catalog.h"

namespace ostrel {

void CFUIModalExtras::OnWake() {
    ReviewOverlay::OnWake();
    continueButton->onClick.Add(this, &CFUIModalExtras::OnContinuePressed);
    qtyDropdown->onChanged.Add(this, &CFUIModalExtras::HandleQtyChanged);
    for (const auto tier : engine::AllMembers<CustomProductOrderQuantity>())
        qtyDropdown->AddOption(CustomProductOrderQuantityHelper::GetQuantityLabel(tier));
}

void CFUIModalExtras::Compile(const std::string& productID, std::shared_ptr<CustomProductInfo> product,
                              const std::string& productName, std::function<void()> onWritten) {
    Show(*continueButton);
    CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    customProductInfo = std::move(product);
    m_onWritten = std::move(onWritten);
    m_canEdit = flow.Rights().CanEditProductDetails();
    m_offered.reset();
    if (const auto* extras = flow.GetProductExtras().GetCustomProductExtraInfoAvailabilityByProductID(productID))
        m_offered = *extras;
    else
        engine::Log("ExtraInfo Descriptor is null for product " + productID);

    selectedQuantity = customProductInfo->ProductQuantity;
    header->SetText(productName);
    qtyDropdown->GetObject().SetActive(m_canEdit);
    qtyDropdown->SetIndexWithoutNotify(static_cast<int>(selectedQuantity));
    qtyDropdown->RefreshCaption();
    compiledQty->GetObject().SetActive(!m_canEdit);
    compiledQty->SetText(CustomProductOrderQuantityHelper::GetQuantityLabel(selectedQuantity));
    m_choices.clear();
    if (!m_offered)  // what was ordered is still to be seen
        for (const auto& extra : customProductInfo->ExtraInfo)
            if (extra->IsEnabled) m_choices.push_back({extra->Code, true});
    AddAllRulesByQty();
    m_choicesAsOpened = m_choices;
    extraInfoMessagePanel->SetActive(false);
}

bool CFUIModalExtras::WouldLoseWork() {
    return IsActive() && m_canEdit &&
           (selectedQuantity != customProductInfo->ProductQuantity || m_choices != m_choicesAsOpened);
}

void CFUIModalExtras::HandleQtyChanged(int option) {
    selectedQuantity = static_cast<CustomProductOrderQuantity>(option);
    AddAllRulesByQty();
    extraInfoMessagePanel->SetActive(m_choices.empty());
}

void CFUIModalExtras::AddAllRulesByQty() {
    if (m_offered) m_choices = ListExtras(*m_offered, *customProductInfo, selectedQuantity, m_choices);
    scroller->Content().DestroyChildren();
    scroller->SetOffset({0, 0});
    m_toggles.clear();
    for (const ExtraChoice& choice : m_choices) {
        engine::Object& row = *engine::Instantiate(*extraRow, scroller->Content());
        row.FindDeep("errorInfoLabel")->SetActive(choice.lacksPatch || choice.isWithdrawn);
        if (choice.isWithdrawn)
            row.FindDeep("errorInfoLabel")->Get<engine::Label>()->SetText(TextOf("CUSTOM_FLOW_NO_LONGER_MADE"));
        engine::Toggle& toggle = *row.GetInChildren<engine::Toggle>();
        toggle.SetText(TextOf(CustomProductExtraAPPCatalogHelper::GetExtraInfoLabel(choice.ruleID)));
        toggle.SetOnWithoutNotify(choice.isOn);
        toggle.SetInteractable(m_canEdit && m_offered && !choice.lacksPatch);
        toggle.onChanged.Add(this, [this, index = m_toggles.size()](bool isOn) { OnToggleValueChanged(index, isOn); });
        m_toggles.emplace_back(&toggle);
    }
}

void CFUIModalExtras::OnToggleValueChanged(size_t index, bool isOn) {
    SwitchExtra(m_choices, index, isOn);
    for (size_t i = 0; i < m_choices.size(); ++i) m_toggles[i]->SetOnWithoutNotify(m_choices[i].isOn);
}

void CFUIModalExtras::OnContinuePressed() {
    OnCloseButtonPressed();
    if (!m_canEdit) return;
    customProductInfo->SetProductQuantity(selectedQuantity);
    if (m_offered) WriteExtras(*customProductInfo, m_choices);
    m_onWritten();
}

}  // namespace ostrel
