#include "store/inbox/inbox_team_button_behaviour.h"

#include "central/manager/gameplay_manager.h"
#include "engine/core/guard.h"

namespace ostrel {

void InboxTeamButtonBehaviour::Compile(const std::shared_ptr<SavedataTeam>& team, std::function<void()> onSelection) {
    m_teamID = team->ID;
    text->SetText(team->GetName(true));
    button->onClick.Add(this, std::move(onSelection));
    GameplayManager::Self()->LoadTeamLogo(team, team->Logo,
                                          engine::Guard(this, [this](const auto& logo) { SetTeamLogo(logo); }));
}

void InboxTeamButtonBehaviour::SetTeamLogo(const engine::Shared<engine::Texture>& texture) {
    teamLogo->SetTexture(texture);
    baseTeamButton->SetActive(!texture);
}

void InboxTeamButtonBehaviour::SetSelection(bool selected) {
    button->SetStyle(selected ? "card chosen" : "flat card");
}

}  // namespace ostrel
