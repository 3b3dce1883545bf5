#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/input_field.h"
#include "foundation/screens/screen.h"
#include "foundation/widgets/ui_button.h"

namespace ostrel {

// Where an administrator signs in for developer mode; the program's user stays who they are.
class DevModeLogin : public Screen<DevModeLogin>, public engine::TakesCancel {
public:
    void ShowEmpty();
    void ResetLoginPanel();
    void OnWake() override;
    bool OnCancel() override;  // Escape

private:
    void SignIn();
    UI_PARTS(engine::InputField, inputUser, inputPassword);
    UI_PARTS(UI_ButtonBase, loginButton, closeButton);
};

}  // namespace ostrel
