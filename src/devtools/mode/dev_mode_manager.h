#pragma once
#include "engine/core/fields.h"
#include "engine/core/guard.h"
#include "engine/ui/controls/button.h"
#include "foundation/singleton.h"

namespace ostrel {

// Takes taps, and is neither seen nor reached with the keyboard.
class HiddenButton : public engine::Button {
public:
    HiddenButton() : Button("none") { hasRipple = false; }
    bool CanTakeFocus() const override { return false; }
};

// The hidden switch for the developer tools: ten quick taps, then the sign-in of an administrator. It is never stored.
class DevModeManager : public Singleton<DevModeManager> {
public:
    DevModeManager() { _dontDestryOnLoad = false; }

    bool IsDevModeEnabled() const { return isDevModeEnabled; }
    void OnLoginButtonClicked(const std::string& user, const std::string& password);
    void OnCloseButtonClicked();

protected:
    void Init() override;

private:
    void OnHeroButtonClick();
    void ShowDevModeLoginPanel();
    void ShowLoginResult(bool isAdmin);

    UI_PARTS(HiddenButton, buttonToActivateDevModeLogin);
    float activationWindow = 4;  // seconds, from the first tap
    int requiredClicks = 10;
    UI_FIELDS(activationWindow, requiredClicks)

    int clickCount = 0;
    double m_firstClick = 0;
    bool isDevModeEnabled = false;
    engine::LatestRequest m_signIn{this};
};

void RegisterDeveloperPanels();
void AddDeveloperMode(engine::Object& scene);

}  // namespace ostrel
