#include "review/inbox/inbox_view.h"

#include <algorithm>

#include "accounts/sync/cloud_sync_manager.h"
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "engine/core/guard.h"
#include "engine/core/text/numbers.h"
#include "engine/ui/motion.h"
#include "foundation/text_catalog.h"
#include "review/inbox/inbox_row.h"
#include "review/save_looks.h"
#include "review/wants_folder.h"
#include "savedata/savedata_team.h"

namespace ostrel {
namespace {

// The first option is "all". Without a choice the drop-down shows its placeholder.
template <class Value, class Label>
void FillFilter(engine::DropDown& dropDown, const std::vector<Value>& values, const Value* chosen, Label labelOf) {
    std::vector<std::string> options{TextOf("ALL")};
    for (const Value& value : values) options.push_back(labelOf(value));
    if (options != dropDown.Options()) {
        dropDown.Close();
        dropDown.SetOptions(std::move(options));
    }
    const auto found = chosen ? std::ranges::find(values, *chosen) : values.end();
    dropDown.SetIndexWithoutNotify(found == values.end() ? -1 : static_cast<int>(found - values.begin()) + 1);
    dropDown.SetShownCaption(chosen ? labelOf(*chosen) : std::string());
}

}  // namespace

void InboxView::OnWake() {
    back->onClick.Add(this, [this] { onBack.Raise(); });
    resetButton->onClick.Add(this, &InboxView::OnResetFilters);
    sortByDate->onClick.Add(this, [this] {
        SortByDate(!m_isOldestFirst);
        RefreshFilteredInboxes();
    });
    toggleHideCompleted->onChanged.Add(this, [this](bool isOn) {
        m_filter.hidesCompleted = isOn;
        RefreshFilteredInboxes();
    });
    nameFilter->onChanged.Add(this, [this](const std::string& text) {
        m_filter.search = text;
        RefreshFilteredInboxes();
    });
    dropDownStatus->onChanged.Add(this, &InboxView::OnWorkflowStatusFilterChanged);
    dropDownUser->onChanged.Add(this, [this](int option) {
        m_filter.shopID = option > 0 ? m_shopIDs[static_cast<size_t>(option - 1)] : std::string();
        RefreshFilteredInboxes();
    });
}

void InboxView::Compile(Contents contents, bool resetFilters) {
    m_shown.clear();
    m_contents = std::move(contents);
    headerText->SetText(m_contents.title);
    saveText->SetText(m_contents.saveCaption);
    statusText->SetText(m_contents.statusCaption);
    noteText->SetText(m_contents.noteCaption);
    noteText->GetObject().SetActive(!m_contents.noteCaption.empty());
    dropDownUser->GetObject().SetActive(m_contents.hasShopFilter);
    m_shopIDs.clear();
    for (const InboxEntry& entry : m_contents.entries)
        if (!entry.shopID.empty() && std::ranges::count(m_shopIDs, entry.shopID) == 0)
            m_shopIDs.push_back(entry.shopID);

    if (resetFilters) {
        m_filter = {};
        SortByDate(false);
    }
    FillFilters();
    RefreshFilteredInboxes(!resetFilters);
}

// --- filters

void InboxView::FillFilters() {
    toggleHideCompleted->SetOnWithoutNotify(m_filter.hidesCompleted);
    if (nameFilter->Text() != m_filter.search) nameFilter->SetTextWithoutNotify(m_filter.search);
    FillFilter(*dropDownStatus, m_contents.filterStatuses, m_filter.status ? &*m_filter.status : nullptr, TextOfStatus);
    FillFilter(*dropDownUser, m_shopIDs, m_filter.shopID.empty() ? nullptr : &m_filter.shopID,
               [](const std::string& shopID) { return OstrelUserManager::Self()->GetShopNameByShopID(shopID); });
}

void InboxView::OnResetFilters() {
    m_filter = {};
    FillFilters();
    RefreshFilteredInboxes();
}

void InboxView::OnWorkflowStatusFilterChanged(int option) {
    m_filter.status.reset();
    if (option > 0) m_filter.status = m_contents.filterStatuses[static_cast<size_t>(option - 1)];
    if (m_contents.statusSwitchesCompletedOn && std::ranges::count(m_contents.completedStatuses, m_filter.status) > 0) {
        m_filter.hidesCompleted = false;
        toggleHideCompleted->SetOnWithoutNotify(false);
    }
    RefreshFilteredInboxes();
}

void InboxView::SortByDate(bool ascending) {
    m_isOldestFirst = ascending;
    engine::Play(engine::TurnTo(sortByDateToggleImage->GetObject(), ascending ? 270 : 90, 0.5f));
}

void InboxView::RefreshFilteredInboxes(bool keepsPlace) {
    if (!keepsPlace) inboxesContainer->ClearAll();
    m_shown = FilterInbox(m_contents.entries, m_filter, m_contents.completedStatuses, m_isOldestFirst);
    const int count = static_cast<int>(m_shown.size());
    inboxesContainer->SetRows(count, rowHeight, inboxesContainer->cell, [this](int index, engine::ListCell& cell) {
        FillRow(*m_shown[static_cast<size_t>(index)], static_cast<InboxRow&>(cell));
    });
    productsNumberText->SetText(TextOf("ELEMENTS") + " " + engine::ToText(count));
    noResultInfo->SetActive(m_shown.empty() && !m_contents.entries.empty());
    emptyInfo->SetActive(m_contents.entries.empty());
    resetButton->GetObject().SetActive(m_filter != InboxFilter());
    SelectInbox(m_selectedID);
}

// --- rows

void InboxView::FillRow(const InboxEntry& entry, InboxRow& row) {
    row.Compile(entry, !m_contents.noteCaption.empty());
    row.SelectDeselect(entry.saveID == m_selectedID, openButton.Get());
    row.onPressed = [this, &entry] { OnRowPressed(entry); };
}

void InboxView::OnRowPressed(const InboxEntry& entry) {
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(entry.save); kit && WantsFolder(GetWorld()))
        return GameplayManager::Self()->ShowKitInExplorer(kit);
    if (entry.save) return SelectInbox(entry.saveID);
    auto* cloud = CloudSyncManager::Self();
    if (!cloud || cloud->IsDownloading(entry.saveID)) return;
    // The inbox hears of its arrival as of every other one.
    cloud->DownloadSingleSaveData(entry.saveID, entry.preview->TeamID, entry.preview->SaveType, {}, {});
}

const InboxEntry* InboxView::Selected() const {
    const auto found = std::ranges::find(m_shown, m_selectedID, &InboxEntry::saveID);
    return found == m_shown.end() || !(*found)->save ? nullptr : *found;
}

void InboxView::CleanSelectedInbox() {
    SelectInbox({});
}

void InboxView::SelectInbox(std::string saveID) {
    m_selectedID = std::move(saveID);
    for (int i = std::max(0, inboxesContainer->FirstVisible()); i <= inboxesContainer->LastVisible(); ++i)
        if (auto* row = static_cast<InboxRow*>(inboxesContainer->CellOf(i)))
            row->SelectDeselect(m_shown[static_cast<size_t>(i)]->saveID == m_selectedID, openButton.Get());
    const InboxEntry* selected = Selected();
    selectionText->SetText(selected ? selected->team + ", " + selected->save->GetName(true) : std::string());
    onSelectionChanged.Raise();
}

}  // namespace ostrel
