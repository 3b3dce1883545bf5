// The list of teams: who is in it, in which order, and what a press does.
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "engine/core/log.h"
#include "engine/core/text/culture.h"
#include "engine/core/text/text.h"
#include "engine/ui/interface.h"
#include "foundation/log_manager.h"
#include "navigation/side_menu/side_menu_parts.h"
#include "review/wants_folder.h"
#include "savedata/ostrel_savedata.h"

namespace ostrel {

namespace {

bool IsGone(WorkflowStatus status) {
    return status == WorkflowStatus::DELETED || status == WorkflowStatus::INBOX ||
           status == WorkflowStatus::INBOX_REFUSED;
}

}  // namespace

bool SideMenuManager::VisibleInSideMenu(const SavedataTeam& team) const {
    if (debug_ShowAllTeamsInDataFolder) return true;
    const auto* users = OstrelUserManager::Self();
    const auto user = users ? users->GetCurrentUserData() : nullptr;
    // A guest has no shop, and sees only what belongs to none.
    const std::string shop = user && !user->IsGuest() ? user->StoreID : std::string();
    return (team.OwnerID.empty() || team.OwnerID == shop) && !IsGone(team.WFStatus);
}

bool SideMenuManager::VisibleInSideMenu(const SavedataKit& kit) {
    return !IsGone(kit.WFStatus) && kit.WFStatus != WorkflowStatus::ARCHIVED;
}

bool SideMenuManager::VisibleInSideMenu(const SavedataCustomBundle& bundle) {
    return !IsGone(bundle.WFStatus) && bundle.WFStatus != WorkflowStatus::ARCHIVED;
}

void SideMenuManager::CompileTeamSelectionPanel(bool isRefreshFromCloudSync) {
    std::vector<Team> teams;
    for (const Team& team : GameplayManager::Self()->CurrentSavedata().GetAllTeams()) {
        if (VisibleInSideMenu(*team)) {
            teams.push_back(team);
        } else if (LogManager::Self().LogSideMenuBehaviour) {
            const std::string reason =
                IsGone(team->WFStatus) ? engine::MemberName(team->WFStatus) : "of " + team->OwnerID;
            engine::Log("Not in the side menu: " + team->Name + " (" + reason + ")");
        }
    }
    const auto isBefore = [this](const Team& a, const Team& b) {
        if (TeamsOrderBy == OrderBy::Name) return engine::Culture::Current().Less(a->Name, b->Name);
        return a->ModificationDate > b->ModificationDate;  // the latest first
    };
    std::stable_sort(teams.begin(), teams.end(), isBefore);
    m_parts->teamList->SetTeams(std::move(teams), isRefreshFromCloudSync);
}

void SideMenuManager::ToggleOrderByDate(bool toggle) {
    TeamsOrderBy = toggle ? OrderBy::Date : OrderBy::Name;
    m_parts->teamOrder->SetIndexWithoutNotify(toggle ? 0 : 1);
    CompileTeamSelectionPanel();
}

void SideMenuManager::OnTeamNameFilterChanged() {
    constexpr float kPause = 0.5f;  // after the last key
    m_filterDelay.Stop();
    auto apply = engine::Tween::Delay(kPause, [this] { ApplyTeamNameFilter(); });
    m_filterDelay = GetWorld().GetTweens().Play(std::move(apply.Of(this).SetRealTime()));
}

void SideMenuManager::ApplyTeamNameFilter() {
    m_parts->teamList->SetFilter(engine::Trim(m_parts->TeamTab_NameFilter->Text()));
}

void SideMenuManager::SelectTeam(Team team) {
    auto* central = GameplayManager::Self();
    if (WantsFolder(GetWorld())) return central->ShowTeamInExplorer(team);
    CurrentSelectedTeam = std::move(team);
    CurrentSelectedSaveData = {};
    ShowTab(Tab::TEAMCONTENT);
    if (!m_copies.kit) return CompileSelectedTeamContentPanel();
    CopyKitToShownTeam(m_copies.kit);
    StartPlusButtonCooldown();
}

}  // namespace ostrel
