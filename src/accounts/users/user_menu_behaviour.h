#pragma once
#include <string>

#include "engine/core/component.h"
#include "startup/content/services.h"

namespace ostrel {

class OstrelUserData;

// The user panel: the button with the signed-in user and what synchronisation does, the sign-in form, and the user's
// screen with the inboxes. It lives in the main scene.
class UserMenuBehaviour : public engine::Component, public IUserPanel {
public:
    static UserMenuBehaviour* Self();  // null before the main scene

    void SetUserPersistentInfos(const OstrelUserData& user);
    void UpdateSyncingInfo(int operationsLeft);
    void UpdateSyncIndicator(int pendingSaves) override { UpdateSyncingInfo(pendingSaves); }
    void SetErrorsButton(int failedOperations);
    void SetNotificationBadges();  // after anything that changes a count
    void ShowLoginButton(bool show);
    void CloseLoginPanel();
    void CloseUserPanel();
};

}  // namespace ostrel
