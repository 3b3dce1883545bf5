/*
 * Connects the sign-in panel's controls to the developer mode manager, which does the checking and
 * closing; the panel itself only clears, opens and reads its fields.
 */
#include "devtools/mode/dev_mode_login.h"

#include "devtools/mode/dev_mode_manager.h"

namespace ostrel {

void DevModeLogin::OnWake() {
    loginButton->onClick.Add(this, &DevModeLogin::SignIn);
    inputPassword->onSubmitted.Add(this, &DevModeLogin::SignIn);
    closeButton->onClick.Add(this, [this] { OnCancel(); });
}

void DevModeLogin::ShowEmpty() {
    Open();
    ResetLoginPanel();
    inputUser->StartEditing();
}

void DevModeLogin::ResetLoginPanel() {
    inputUser->SetText({});
    inputPassword->SetText({});
}

void DevModeLogin::SignIn() {
    // The manager may be absent, and then the click does nothing.
    if (auto* mode = DevModeManager::Self()) mode->OnLoginButtonClicked(inputUser->Text(), inputPassword->Text());
}

bool DevModeLogin::OnCancel() {
    if (auto* mode = DevModeManager::Self()) mode->OnCloseButtonClicked();
    // Reports the cancel as handled even without a manager.
    return true;
}

}  // namespace ostrel
