// What the grid asks for, and the controls that change it. Rows and previews: logo_library_rows.cpp.
#include "logos/browser/logo_library_scroll_view.h"

#include "central/manager/gameplay_manager.h"
#include "engine/core/text/culture.h"
#include "logos/library/logo_library_manager.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {

void LogoLibraryScrollView::OnWake() {
    myScroller->SetSource(this, this);
    myScroller->onVisibilityChanged.Add(this, [this](engine::ListCell& row) {
        m_haveTilesChanged = true;
        if (row.DataIndex() >= 0) return;
        for (int i = 0; i < row.GetObject().ChildCount(); ++i)
            if (auto* tile = row.GetObject().Child(i)->Get<Tile>()) tile->Compile(nullptr);
    });
    for (const auto& section : {teamSectionFilters, clubSectionFilters})
        section->onFilterChanged.Add(this, &LogoLibraryScrollView::SetCurrentActiveFilters);
    noneGroupByToggle->onChanged.Add(this, [this](bool) { SetGrouping(std::nullopt); });
    teamGroupByToggle->onChanged.Add(this, [this](bool) { SetGrouping(LogoFilterType::Team); });
    clubGroupByToggle->onChanged.Add(this, [this](bool) { SetGrouping(LogoFilterType::Club); });
    searchBarInputField->onChanged.Add(this, &LogoLibraryScrollView::SetSearchBarText);
    resetFiltersButton->onClick.Add(this, [this] {
        ClearQuery();
        RefreshContent();
    });
}

void LogoLibraryScrollView::OnDisable() {
    m_visit.Drop();
    m_awaitedPreviews.clear();
    m_selectedID.clear();
    m_rows.clear();
    if (myScroller) myScroller->ClearAll();
}

// --- the list

void LogoLibraryScrollView::RefreshContent() {
    m_pendingSearch.Stop();
    ShowRows({}, State::Loading);
    const engine::Owner visit = m_visit.Current();
    LogoLibraryManager::Self()->GetLogoList(Guard(visit, [this](const LogoLibraryList* list) { TakeList(list); }),
                                            Guard(visit, [this] { ElaborateFiltersOnLogoList(); }));
}

void LogoLibraryScrollView::TakeList(const LogoLibraryList* list) {
    if (list)
        currentLogoData = list->logoList;
    else
        ShowNetworkErrorDialog();
    CompileLogoLibraryFilters();
    const auto show = Guard(m_visit.Current(), [this] { ElaborateFiltersOnLogoList(); });
    LogoLibraryManager::Self()->OnLogoLibraryOpen(show, show);
}

void LogoLibraryScrollView::CompileLogoLibraryFilters() {
    std::vector<LogoFilter> candidates;
    for (const auto& team : GameplayManager::Self()->CurrentSavedata().GetAllTeams())
        candidates.push_back({LogoFilterType::Team, team->Name, team->ID});
    std::ranges::stable_sort(candidates, [](const LogoFilter& a, const LogoFilter& b) {
        return engine::Culture::Current().Less(a.name, b.name);
    });
    for (const InfoClubZaruvev& club : LogoLibraryManager::Self()->currentClubs)
        candidates.push_back({LogoFilterType::Club, club.club_name, club.club_id});

    m_offered = OfferedFilters(candidates, currentLogoData);
    for (const LogoFilter& filter : m_offered)
        (filter.type == LogoFilterType::Team ? teamSectionFilters : clubSectionFilters)->AddFilter(filter);
    if (std::exchange(m_wereSectionsOpened, true)) return;
    teamSectionFilters->SetOpen(true);
    clubSectionFilters->SetOpen(true);
}

void LogoLibraryScrollView::ElaborateFiltersOnLogoList() {
    const auto logoIDsOf = [](LogoFilterType type, const std::string& id) -> const LogoLibraryManager::LogoIDs& {
        const LogoLibraryManager& library = *LogoLibraryManager::Self();
        return type == LogoFilterType::Team ? library.GetTeamIDRelatedLogos(id) : library.GetClubIDRelatedLogos(id);
    };
    const auto groups = GroupLogos(currentLogoData, m_query, m_offered, logoIDsOf);
    ShowRows(ToRows(groups, static_cast<size_t>(numberOfCellsPerRow)), State::Shown);
    resetFiltersButton->GetObject().SetActive(!m_query.IsEmpty());
}

// --- filters, grouping and search

void LogoLibraryScrollView::SetCurrentActiveFilters(const LogoFilter& filter, bool isOn) {
    std::erase(m_query.filters, filter);
    if (isOn) m_query.filters.push_back(filter);
    m_query.groupBy.reset();
    ShowGrouping();
    RefreshContent();
}

void LogoLibraryScrollView::SetGrouping(std::optional<LogoFilterType> type) {
    const bool isChanged = std::exchange(m_query.groupBy, type) != type;
    ShowGrouping();
    if (isChanged) RefreshContent();
}

// Filters group by themselves.
void LogoLibraryScrollView::ShowGrouping() {
    const auto isGroupedBy = [this](LogoFilterType type) {
        return m_query.groupBy == type || std::ranges::count(m_query.filters, type, &LogoFilter::type) > 0;
    };
    noneGroupByToggle->SetOnWithoutNotify(m_query.filters.empty() && !m_query.groupBy);
    teamGroupByToggle->SetOnWithoutNotify(isGroupedBy(LogoFilterType::Team));
    clubGroupByToggle->SetOnWithoutNotify(isGroupedBy(LogoFilterType::Club));
    for (const auto& toggle : {noneGroupByToggle, teamGroupByToggle, clubGroupByToggle})
        toggle->SetInteractable(m_query.filters.empty());
}

void LogoLibraryScrollView::SetSearchBarText(const std::string& text) {
    m_query.search = text;
    m_pendingSearch.Stop();
    m_pendingSearch = Delayer::Seconds(this, searchDelay, [this] { RefreshContent(); });
}

void LogoLibraryScrollView::ClearQuery() {
    m_query = {};
    m_pendingSearch.Stop();
    teamSectionFilters->ResetFilters();
    clubSectionFilters->ResetFilters();
    searchBarInputField->SetTextWithoutNotify({});
    resetFiltersButton->GetObject().SetActive(false);
    ShowGrouping();
}

void LogoLibraryScrollView::ResetLogoLibrary() {
    m_selectedID.clear();
    ShowRows({}, State::Shown);
    ClearQuery();
    m_wereSectionsOpened = false;
}

void LogoLibraryScrollView::ForgetShop() {
    ResetLogoLibrary();
    currentLogoData.clear();
    m_offered.clear();
    teamSectionFilters->RemoveFilters();
    clubSectionFilters->RemoveFilters();
}

}  // namespace ostrel
