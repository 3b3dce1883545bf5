#include "accounts/users/sign_in_form.h"

#include "accounts/users/ostrel_user_manager.h"
#include "accounts/users/quick_login_data.h"
#include "accounts/users/user_menu_behaviour.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/text_catalog.h"

namespace ostrel {

void SignInForm::OnWake() {
    username->onChanged.Add(this, [this](const std::string&) { CheckInputFields(); });
    password->onChanged.Add(this, [this](const std::string&) { CheckInputFields(); });
    username->onSubmitted.Add(this, [this] { password->StartEditing(); });
    password->onSubmitted.Add(this, [this] {
        if (signIn->IsUsable()) OnLoginButtonClick();
    });
    signIn->onClick.Add(this, [this] { OnLoginButtonClick(); });
    back->onClick.Add(this, [this] { Close(); });
    resetPassword->onClick.Add(this, [] {
        if (auto* accounts = OstrelUserManager::Self()) accounts->OpenPasswordResetWebPage();
    });
    SetUpQuickLogin();
}

void SignInForm::SetUpQuickLogin() {
    const std::vector<QuickLoginUser> users = QuickLoginData::Load();
    for (size_t i = 0; i < quickLogin.size(); ++i) {
        quickLogin[i]->GetObject().SetActive(i < users.size());
        if (i >= users.size()) continue;
        quickLogin[i]->SetText(users[i].user);
        quickLogin[i]->onClick.Add(this, [this, user = users[i]] { Login(user.user, user.password); });
    }
}

void SignInForm::Open() {
    Get<engine::Group>()->Open();
    SetWaiting(false);
    username->SetTextWithoutNotify({});
    password->SetTextWithoutNotify({});
    ShowError({}, false, false);
    username->StartEditing();
}

void SignInForm::Close() {
    if (!IsOpen()) return;
    m_attempt.Drop();
    // What was typed does not stay in memory.
    password->SetTextWithoutNotify({});
    Get<engine::Group>()->Close();
}

bool SignInForm::OnCancel() {
    if (!m_isWaiting) Close();
    return true;
}

void SignInForm::CheckInputFields() {
    ShowError({}, false, !username->GetText().empty() && !password->GetText().empty());
}

void SignInForm::OnLoginButtonClick() {
    Login(engine::Trim(username->GetText()), password->GetText());  // tablets put a blank behind a completed word
}

void SignInForm::Login(const std::string& name, const std::string& secret) {
    auto* accounts = OstrelUserManager::Self();
    if (!accounts || m_isWaiting) return;
    if (accounts->HasOldSaves()) {
        engine::LogError("Trying to create new Savedata Adapter for logged user but save conversion failed");
        Tell("SAVEDATA_CONVERSION_FAILED_MODAL", "SAVEDATA_CONVERSION_FAILED_MESSAGE");
        return;
    }
    ShowError({}, false, false);
    SetWaiting(true);
    const engine::Owner attempt = m_attempt.Begin();
    accounts->LoginAndGetAdapter(
        attempt, name, secret,
        [](const OstrelUserManager::AdapterPtr& adapter) {
            if (auto* saves = IActiveSaves::Find()) saves->SetAdapterAndLoadData(adapter);
        },
        [this, attempt](int code) {
            engine::Log(engine::Format("LOGIN RESPONSE CODE : {0}", code));
            if (attempt) OnResult(code);
        });
}

void SignInForm::OnResult(int code) {
    if (code == OstrelUserManager::kSignedIn) return;  // the saves open now
    SetWaiting(false);
    const bool isRefused = code == OstrelUserManager::kRefused;
    const char* key = code == OstrelUserManager::kNoConnection ? "ERROR_MESSAGE_0"
                      : isRefused                              ? "ERROR_MESSAGE_401"
                                                               : "ERROR_MESSAGE_DEFAULT";
    ShowError(TextOf(key), isRefused, !isRefused);
    if (isRefused) password->StartEditing();
}

void SignInForm::ShowError(const std::string& text, bool isInputWrong, bool canRetry) {
    errorMessage->SetText(text);
    username->SetWrong(isInputWrong);
    password->SetWrong(isInputWrong);
    signIn->Interactable(canRetry);
}

void SignInForm::SetWaiting(bool isWaiting) {
    m_isWaiting = isWaiting;
    spinner->GetObject().SetActive(isWaiting);
    username->SetInteractable(!isWaiting);
    password->SetInteractable(!isWaiting);
    back->Interactable(!isWaiting);
    for (const auto& button : quickLogin) button->Interactable(!isWaiting);
}

}  // namespace ostrel
