#include "navigation/side_menu/team_list.h"

#include "central/manager/gameplay_manager.h"
#include "engine/core/text/text.h"
#include "savedata/savedata_team.h"

namespace ostrel {

namespace {
constexpr int kColumns = 4;
constexpr float kTileHeight = 196;
}  // namespace

void TeamList::OnWake() {
    noTeams->SetActive(false);
    noTeamFound->SetActive(false);
}

void TeamList::SetTeams(std::vector<TeamPtr> list, bool areKnownQuiet) {
    std::set<std::string> known;
    if (areKnownQuiet)
        for (const TeamPtr& team : m_teams) known.insert(team->ID);
    m_teams = std::move(list);
    m_appearing.clear();
    for (const TeamPtr& team : m_teams)
        if (!known.count(team->ID)) m_appearing.insert(team->ID);
    ShowRows();
}

void TeamList::SetFilter(const std::string& text) {
    m_filter = text;
    m_appearing.clear();
    ShowRows();
}

bool TeamList::PassesFilter(const SavedataTeam& team, const std::string& filter) {
    if (filter.empty() || (team.Name.empty() && team.Info.empty())) return true;
    const std::string part = engine::ToLower(filter);
    return engine::Contains(engine::ToLower(team.Name), part) || engine::Contains(engine::ToLower(team.Info), part);
}

void TeamList::ShowRows() {
    m_shown.clear();
    m_withoutLogo.clear();
    for (const TeamPtr& team : m_teams)
        if (PassesFilter(*team, m_filter)) m_shown.push_back(team);
    noTeams->SetActive(m_teams.empty());
    noTeamFound->SetActive(!m_teams.empty() && m_shown.empty());
    const int rows = Count() / kColumns + 1;  // with the place of the first button
    const float place = teams->Offset().y;
    teams->SetRows(rows, kTileHeight, teamRow,
                   [this](int row, engine::ListCell& cell) { FillRow(row, static_cast<TeamRow&>(cell)); });
    teams->SetOffset({0, place});
    m_appearing.clear();
}

void TeamList::FillRow(int row, TeamRow& cells) {
    cells.plus->GetObject().SetActive(row == 0);
    cells.plus->onClick.RemoveAll();
    cells.plus->onClick.Add(this, [this] { onPlus(); });
    int index = row * kColumns - 1;  // the first button takes a place, too
    if (row == 0) index = 0;
    for (int column = 0; column < kColumns; ++column) {
        TeamButtonBehaviour& tile = *cells.tile[static_cast<size_t>(column)];
        const bool hasPlace = row > 0 || column < kColumns - 1;
        if (!hasPlace || index >= Count()) {
            tile.Clear();
            continue;
        }
        FillTile(tile, m_shown[static_cast<size_t>(index++)]);
    }
}

void TeamList::FillTile(TeamButtonBehaviour& tile, const TeamPtr& team) {
    tile.Compile(team, [this](TeamPtr pressed) { onPressed(std::move(pressed)); });
    if (m_appearing.count(team->ID)) tile.Appear();
    if (!team->Logo.empty()) m_withoutLogo.emplace_back(&tile);
}

void TeamList::OnFrame() {
    if (m_withoutLogo.empty()) return;
    if (auto* tile = m_withoutLogo.front().Get()) LoadLogo(*tile);
    m_withoutLogo.pop_front();
}

void TeamList::LoadLogo(TeamButtonBehaviour& button) {
    const TeamPtr team = button.MyTeam();
    if (!team) return;
    GameplayManager::Self()->LoadTeamLogo(team, team->Logo, [tile = engine::Ref(&button), team](const auto& texture) {
        if (tile && tile->MyTeam() == team) tile->SetTeamLogo(texture);
    });
}

TeamButtonBehaviour* TeamList::ButtonOf(const TeamPtr& team) const {
    TeamButtonBehaviour* found = nullptr;
    ForEachTile([&](TeamButtonBehaviour& tile) {
        if (tile.MyTeam() == team) found = &tile;
    });
    return found;
}

void TeamList::ForEachTile(const std::function<void(TeamButtonBehaviour&)>& visit) const {
    for (int row = teams->FirstVisible(); row >= 0 && row <= teams->LastVisible(); ++row)
        if (auto* cell = dynamic_cast<TeamRow*>(teams->CellOf(row)))
            for (const auto& tile : cell->tile)
                if (tile->MyTeam()) visit(*tile);
}

void TeamList::RefreshMarks() {
    ForEachTile([](TeamButtonBehaviour& tile) { tile.SetCloudSyncStatusIcon(tile.MyTeam(), true); });
}

void TeamList::Clear() {
    m_teams.clear();
    ShowRows();
}

}  // namespace ostrel
