#pragma once
#include "central/manager/inbox.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/recycling_list.h"
#include "store/club_colors.h"

namespace ostrel {

// One request in the store inbox: who sent it, and how much it holds.
class InboxSubmission : public engine::ListCell {
public:
    std::function<void()> onAccept, onRefuse;

    void CompileFields(const InboxContents::Entry& entry, bool isChoosingTeam);
    void OnWake() override;
    void OnFrame() override;

private:
    void ShowCounts(const ICloudSave& save);

    UI_PARTS(engine::Label, dateText, nameText, emailText, phoneText, clubNameText, sportText, brandText, vatText,
             membersText, productsText, customsText, subkitsText);
    UI_PARTS(engine::Numbered<ClubColor>, mainColor);
    UI_PARTS(engine::Button, acceptButton, refuseButton);
    UI_PARTS(engine::Object, buttonsContainer);
    UI_PARTS(engine::Badge, rightInfoText);
    bool m_isLookedAt = false;
};

}  // namespace ostrel
