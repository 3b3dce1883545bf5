/*
 * Fills the block of one custom with its heading and its product rows, then asks whether the
 * custom is outdated. The answer arrives through a callback, which sets the outdated icon and may
 * start a coroutine that renews the versioning data and saves the bundle. RefreshFromSelection
 * works on the rows built here and hides those that the current selection leaves out.
 */
#include "customflow/screen/details/cf_full_custom_info_ui.h"

#include "central/outdated/live_products.h"
#include "customflow/screen/custom_editing.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "savedata/services.h"
#include "startup/content/probes.h"

namespace ostrel {

// Expects one call per block: a second would append the rows again and add another click handler
// to the edit button.
void CFFullCustomInfoUI::Compile(std::shared_ptr<SavedataCustom> shown) {
    custom = std::move(shown);
    std::vector<std::string> names;
    for (const auto& product : custom->GetCustomFlowInfo()->GetAllProductInfos()) {
        auto* row = engine::Instantiate(*productRow, GetObject())->Get<CFProductInfoUI>();
        productInfoUIs.emplace_back(row);
        row->Compile(custom, product);
        names.push_back(row->ProductName());
    }
    UI_CategoryText->SetText(custom->GetCustomCategoryCatalogKey());
    UI_CategoryErrorIcon->SetActive(custom->IsCategoryUndefined());
    UI_ProductNamesText->SetText(engine::Join(names, " + "));
    UI_EditCustomButton->GetObject().SetActive(CustomFlowBehaviour::Self()->Rights().CanEditCustom());
    UI_EditCustomButton->onClick.Add(this, [this] { OpenCustomInConfigurator(custom); });
    custom->IsOutdated(engine::Guard(this, [this](bool isOutdated) { OnOutdatedCheck(isOutdated); }));
}

bool CFFullCustomInfoUI::IsInReview() {
    return CustomFlowBehaviour::Self()->Rights().Is(CustomFlowRights::UserType::Custom, WorkflowStatus::REVIEW);
}

// Where only the versions of the catalogue have changed, the reviewer takes them over without an edit.
void CFFullCustomInfoUI::OnOutdatedCheck(bool isOutdated) {
    UI_EditCustomOutdatedIcon->SetActive(isOutdated);
    const auto handler = custom->GetOutdatedHandler();
    // The handler can be null, so it is tested before it is asked for an update.
    if (!isOutdated && IsInReview() && handler && handler->HasUpdateAvailable()) Start(TakeOverVersions());
}

engine::Routine CFFullCustomInfoUI::TakeOverVersions() {
    const auto version = ProbeContentVersion();
    if (co_await version != ContentVersion::Latest) co_return;  // it may have been made with newer ones than ours
    if (!IsInReview()) co_return;                               // approved meanwhile: it stays as it was ordered
    SetLiveVersioningData(*custom);
    CustomFlowBehaviour::Self()->SaveCurrentCustomBundle();
}

void CFFullCustomInfoUI::RefreshFromSelection(bool isNarrowed,
                                              const std::function<bool(const CFProductInfoUI&)>& isListed) {
    bool hasRows = false;
    for (const auto& row : productInfoUIs) {
        row->GetObject().SetActive(isListed(*row));
        hasRows |= row->GetObject().IsActive();
    }
    UI_InfoContainer->SetActive(!isNarrowed);
    // Narrowed with one of two rows listed, the strip goes and the block stays; with none listed
    // the block goes too. Without narrowing the block stays even when it has no rows.
    GetObject().SetActive(hasRows || !isNarrowed);
}

}  // namespace ostrel
