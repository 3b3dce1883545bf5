#pragma once
#include <string>

#include "accounts/users/sign_in_form.h"
#include "accounts/users/user_screen.h"
#include "foundation/widgets/small_components.h"
#include "startup/content/services.h"
#include "engine/core/findable.h"

namespace ostrel {

class OstrelUserData;

std::string InitialsOf(const OstrelUserData& user);

// The user panel: the button with the signed-in user and what synchronisation does, the sign-in form, and the user's
// screen with the inboxes. It lives in the main scene.
class UserMenuBehaviour : public engine::Component, public engine::Findable<UserMenuBehaviour>, public IUserPanel {
public:
    void SetUserPersistentInfos(const OstrelUserData& user);
    void UpdateSyncingInfo(int operationsLeft);
    void UpdateSyncIndicator(int pendingSaves) override { UpdateSyncingInfo(pendingSaves); }
    void SetErrorsButton(int failedOperations);
    void SetNotificationBadges();  // after anything that changes a count
    void ShowLoginButton(bool show);
    void CloseLoginPanel() { signInForm->Close(); }
    void CloseUserPanel();
    bool IsPanelOpen() const { return signInForm->IsOpen() || userScreen->IsOpen(); }

    void OnUserButtonClick();
    void OnErrorsButtonPressed();
    void OnLogoutButtonClick();

    void OnWake() override;
    void OnFrame() override;

private:
    void CompileResolveErrorsModal();

    engine::Ref<engine::Group> userBlock;
    engine::Ref<engine::Button> userButton;
    engine::Ref<engine::Object> signedInIcon, signedOutIcon;
    engine::Ref<engine::Badge> userBadge;
    engine::Ref<UI_Text> userInitials, userInfoText, syncInfoText, bpSelectedText;
    engine::Ref<UI_Spinner> spinningWheelIcon;
    engine::Ref<UI_ButtonBase> errorsButton, selectAgentStore;
    engine::Ref<engine::Object> syncInfo, agentBlock;
    engine::Ref<SignInForm> signInForm;
    engine::Ref<UserScreen> userScreen;
    UI_FIELDS(userBlock, userButton, signedInIcon, signedOutIcon, userBadge, userInitials, userInfoText, syncInfoText,
              bpSelectedText, spinningWheelIcon, errorsButton, selectAgentStore, syncInfo, agentBlock, signInForm,
              userScreen)
};

void RegisterAccountPanels();

}  // namespace ostrel
