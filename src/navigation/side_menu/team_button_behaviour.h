#pragma once
#include <functional>

#include "engine/ui/controls/image.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "navigation/side_menu/side_menu_template_button_behaviour.h"

namespace ostrel {

// A team in the list. One button shows different teams in turn while the list moves.
class TeamButtonBehaviour : public SideMenuTemplateButtonBehaviour {
public:
    using TeamPtr = std::shared_ptr<SavedataTeam>;
    using PressAction = std::function<void(TeamPtr)>;

    void Compile(TeamPtr team, PressAction onPressed);
    void Clear();  // shows nothing
    void SetTeamLogo(engine::Shared<engine::Texture> logo);
    void ShowName(const std::string& name);
    void Appear();  // grows out of nothing
    const TeamPtr& MyTeam() const { return m_team; }
    void OnClick();

    void OnWake() override;

private:
    UI_PARTS(UI_ButtonBase, button);
    UI_PARTS(UI_Text, Text);
    UI_PARTS(engine::Image, teamLogo);
    UI_PARTS(engine::Icon, baseTeamButton);  // without a logo

    TeamPtr m_team;
    PressAction OnPressedCallback;
};

}  // namespace ostrel
