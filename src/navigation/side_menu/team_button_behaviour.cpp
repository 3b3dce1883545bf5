#include "navigation/side_menu/team_button_behaviour.h"

#include "central/manager/gameplay_manager.h"
#include "engine/ui/theme.h"

namespace ostrel {

void TeamButtonBehaviour::OnWake() {
    button->onClick.AddPersistent(this, [this] { OnClick(); });
}

void TeamButtonBehaviour::Compile(TeamPtr team, PressAction onPressed) {
    GetObject().SetActive(true);
    const bool isOther = team != m_team;
    m_team = std::move(team);
    OnPressedCallback = std::move(onPressed);
    ShowName(m_team->GetName(true));
    SetCloudSyncStatusIcon(m_team, true);
    if (isOther) SetTeamLogo(nullptr);
}

void TeamButtonBehaviour::Clear() {
    m_team = nullptr;
    GetObject().SetActive(false);
}

void TeamButtonBehaviour::ShowName(const std::string& name) {
    Text->SetText(name);
}

void TeamButtonBehaviour::SetTeamLogo(engine::Shared<engine::Texture> logo) {
    baseTeamButton->GetObject().SetActive(!logo);
    teamLogo->SetTexture(std::move(logo));
}

void TeamButtonBehaviour::Appear() {
    engine::Rect& rect = GetRect();
    const auto grow = [&rect](float size) { rect.SetScale(glm::vec2(size)); };
    grow(0);
    const float seconds = engine::Theme::Self().GetNumber("seconds.enter");
    GetWorld().GetTweens().Play(engine::Tween(seconds, grow).SetEase(engine::Ease::BackOut).Of(this).On(&rect));
}

void TeamButtonBehaviour::OnClick() {
    if (m_team && OnPressedCallback) OnPressedCallback(m_team);
}

}  // namespace ostrel
