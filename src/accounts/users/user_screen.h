#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/group.h"
#include "engine/ui/pointer.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

class OstrelUserData;
struct NotificationCounts;

// Who is signed in, the user's inboxes, and the way out. An agent chooses here for which shop to work.
class UserScreen : public engine::Component, public engine::TakesCancel {
public:
    void Open();
    void Close() { Get<engine::Group>()->Close(); }
    bool IsOpen() const { return Get<engine::Group>()->IsOpen(); }
    void ShowBadges(const NotificationCounts& counts);
    void ChooseStore();
    void OnUserChanged(const OstrelUserData& user);

    void OnWake() override;
    bool OnCancel() override;

private:
    void ShowInboxes(bool store, bool clubShop, bool supply, bool customFlow);
    void ShowUser();
    void LeaveStore();

    UI_PARTS(UI_Text, initials, userName, accountType, storeInfo);
    UI_PARTS(UI_ButtonBase, selectStoreBtn, logoutStoreBtn, logout, back);
    UI_PARTS(engine::Button, storeInbox, clubShop, supply, customFlow);
    UI_PARTS(engine::Badge, storeInboxBadge, clubShopBadge, supplyBadge, customFlowBadge);
};

}  // namespace ostrel
