#include "store/inbox/inbox_team_button_behaviour.h"

#include "central/manager/gameplay_manager.h"
#include "engine/core/guard.h"
#include "engine/ui/focus_links.h"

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

void InboxTeamButtonBehaviour::SetSelection(bool selected, engine::Button& save) {
    button->SetStyle(selected ? "card chosen" : "flat card");
    engine::EnterGoesOn::Link(button->GetObject(), selected ? &save : nullptr);
}

}  // namespace ostrel
