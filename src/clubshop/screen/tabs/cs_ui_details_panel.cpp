#include "clubshop/screen/tabs/cs_ui_details_panel.h"

#include "clubshop/rules/kit_patches.h"
#include "clubshop/screen/club_shop_manager.h"
#include "foundation/text_catalog.h"
#include "patches/rules/club_shop_patch_manager.h"
#include "review/frame/review_frame.h"

namespace ostrel {

void CSUIDetailsPanel::OpenPanel(Action onComplete) {
    CSUIPanelBase::OpenPanel(std::move(onComplete));
    Compile();
}

void CSUIDetailsPanel::Compile() {
    const OstrelUserData& user = ClubShopManager::User();
    const auto kit = ClubShopManager::Self()->GetSelectedKit();
    SortPatches(ClubShopPatchManager::Self()->AllCSPatchesData);
    CSPatchList patches = ClubShopPatchManager::Self()->AllCSPatchesData;
    std::erase_if(patches, [&](const auto& patch) { return !IsListed(user, *kit, *patch); });
    Frame()->ShowMissingData(
        std::ranges::any_of(patches, [&](const auto& patch) { return LacksMandatoryInfo(user, *kit, *patch); }));
    if (!IsShown()) return;
    columns->SetActive(!patches.empty());
    noPatchesInfo->SetActive(patches.empty());
    ShowPatches(patches);
    ShowProducts();
}

// Rows are kept: the field that the user has just moved to must outlive the change of the one before.
void CSUIDetailsPanel::ShowPatches(const CSPatchList& patches) {
    m_selected = nullptr;
    for (; m_patchRows.size() > patches.size(); m_patchRows.pop_back()) m_patchRows.back()->GetObject().Destroy();
    while (m_patchRows.size() < patches.size()) {
        auto* row = engine::Instantiate(*patchRow, patchInfoContainer->Content())->Get<CSPatchInfoUI>();
        row->onToggled.Add(this, [this, row] { ToggleFilter(*row); });
        m_patchRows.push_back(row);
    }
    for (size_t i = 0; i < patches.size(); ++i) m_patchRows[i]->Compile(patches[i]);
}

void CSUIDetailsPanel::ToggleFilter(CSPatchInfoUI& row) {
    if (!IsShown()) return;
    m_selected = m_selected == &row ? nullptr : &row;
    productInfoContainer->ClearAll();
    ShowProducts();
}

void CSUIDetailsPanel::ShowProducts() {
    std::vector<std::pair<std::shared_ptr<CSPatchData>, PatchPlace>> rows;
    for (const auto& row : m_patchRows) {
        row->ShowHideSelectionBorder(row == m_selected);
        if (m_selected && row != m_selected) continue;
        for (const PatchPlace& place : row->PatchData()->GetPlaces()) rows.emplace_back(row->PatchData(), place);
    }
    filterText->SetText(m_selected ? TextOf("CS_WITH_THIS_PATCH", rows.size()) : std::string());
    productInfoContainer->SetRows(static_cast<int>(rows.size()), productRowHeight, productInfoContainer->cell,
                                  [rows](int index, engine::ListCell& cell) {
                                      const auto& [patch, place] = rows[static_cast<size_t>(index)];
                                      cell.Get<CSProductInfoUI>()->Compile(patch, place);
                                  });
}

void CSUIDetailsPanel::RefreshPrices() {
    if (!IsShown()) return;
    for (const auto& row : m_patchRows) row->RefreshPrice();
    productInfoContainer->RefreshActiveCells();
}

void CSUIDetailsPanel::Clear() {
    ShowPatches({});
    ShowProducts();
}

}  // namespace ostrel
