#pragma once
#include <string>
#include <vector>

#include "engine/core/fields.h"
#include "engine/core/guard.h"
#include "engine/ui/controls/progress.h"
#include "engine/ui/group.h"
#include "engine/ui/pointer.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_input_field.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

class OstrelUserData;

// Asks for user name and password. It stays, waiting, until the user's shop is known too.
class SignInForm : public engine::Component, public engine::TakesCancel {
public:
    void Open();
    void Close();  // gives up a sign-in under way
    bool IsOpen() const { return Get<engine::Group>()->IsOpen(); }
    void Login(const std::string& username, const std::string& password);

    void OnWake() override;
    bool OnCancel() override;

private:
    void CheckInputFields();
    void OnLoginButtonClick();
    void OnResult(int code);
    void ShowError(const std::string& text, bool isInputWrong, bool canRetry);
    void SetWaiting(bool isWaiting);
    void SetUpQuickLogin();

    UI_PARTS(UI_InputField, username, password);
    UI_PARTS(UI_Text, errorMessage);
    UI_PARTS(UI_ButtonBase, resetPassword, back, signIn);
    UI_PARTS(engine::ProgressRing, spinner);
    UI_PARTS(engine::Numbered<UI_ButtonBase>, quickLogin);

    bool m_isWaiting = false;
    engine::LatestRequest m_attempt{this};  // answers to an earlier one come too late
};

}  // namespace ostrel
