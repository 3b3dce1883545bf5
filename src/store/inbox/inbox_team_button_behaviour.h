#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"

namespace ostrel {

class SavedataTeam;

// A team into which a request can be accepted.
class InboxTeamButtonBehaviour : public engine::Component {
public:
    void Compile(const std::shared_ptr<SavedataTeam>& team, std::function<void()> onSelection);
    void SetSelection(bool selected, engine::Button& save);  // which Enter then presses
    const std::string& TeamID() const { return m_teamID; }

private:
    void SetTeamLogo(const engine::Shared<engine::Texture>& texture);

    UI_PARTS(engine::Button, button);
    UI_PARTS(engine::Label, text);
    UI_PARTS(engine::Image, teamLogo);
    UI_PARTS(engine::Object, baseTeamButton);
    std::string m_teamID;
};

}  // namespace ostrel
