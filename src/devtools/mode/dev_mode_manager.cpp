/*
 * Switches developer mode on and off. Enough clicks on the hidden button lead either to the
 * sign-in panel or, if the mode is already on, to a question about turning it off. A sign-in first
 * checks the connection, then asks for the user's role, and only an administrator's role sets the
 * flag that the tools panel reads. Each attempt runs under a request that closing the panel drops.
 */
#include "devtools/mode/dev_mode_manager.h"

#include "accounts/users/ostrel_user_manager.h"
#include "devtools/mode/dev_mode_login.h"
#include "devtools/mode/editor_tools_panel.h"
#include "engine/core/log.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/log_manager.h"
#include "foundation/screens/layers.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {
namespace {

constexpr const char* kDevModeTitle = "SIDE_MENU_EXTENTION_DEV_MODE";

void LogDevMode(const char* line) {
    if (LogManager::Self().LogDevModeManager) engine::Log(line);
}

}  // namespace

void DevModeManager::Init() {
    buttonToActivateDevModeLogin->onClick.Add(this, &DevModeManager::OnHeroButtonClick);
}

// The sign-in and the question both cover the button.
void DevModeManager::OnHeroButtonClick() {
    constexpr double kRounding = 1e-6;  // of a sum of frame times
    const double now = GetWorld().GetClock().Time();
    // The window counts from the first click and does not slide: with 4 seconds, clicks at 0 and
    // 3.9 belong together, but one at 4.5 starts a new run as its first click. The tolerance keeps
    // a click at exactly 4 seconds inside despite rounding.
    if (now - m_firstClick > activationWindow + kRounding) clickCount = 0;
    if (clickCount == 0) m_firstClick = now;
    if (++clickCount < requiredClicks) return;
    // Cleared before the panel or question appears, so that the next run needs the full number of
    // clicks again.
    clickCount = 0;
    ShowDevModeLoginPanel();
}

void DevModeManager::ShowDevModeLoginPanel() {
    LogDevMode("Mostra pannello login per Modalità sviluppatore");
    if (!isDevModeEnabled) return DevModeLogin::Self()->ShowEmpty();
    Ask(this, {kDevModeTitle, "SIDE_MENU_EXTENTION_DEV_MODE_MESSAGE_DEACTIVATE", "CONTINUE", "CANCEL"}, [this] {
        isDevModeEnabled = false;
        LogDevMode("Modalità sviluppatore disattivata!");
    });
}

void DevModeManager::OnCloseButtonClicked() {
    // Dropped first, so that an answer still under way cannot turn the mode on after the panel has
    // closed.
    m_signIn.Drop();
    DevModeLogin::Self()->ResetLoginPanel();
    DevModeLogin::Self()->Close();
}

void DevModeManager::OnLoginButtonClicked(const std::string& user, const std::string& password) {
    LogDevMode("Dev Mode login button clicked");
    ModalManager::Self()->ShowLoadingPanel("LOADING");
    const engine::Owner request = m_signIn.Begin();
    const auto takeRole = [this](const InfoRoleData& role, int code) {
        // A successful sign-in is not enough: the role must also be the administrator's.
        ShowLoginResult(code == OstrelUserManager::kSignedIn && role.role_name == kAdminRoleName);
    };
    const auto signIn = engine::Guard(request, [=](bool isConnected) {
        if (isConnected)
            return OstrelUserManager::Self()->GetUserData(user, password, engine::Guard(request, takeRole));
        // Without a connection the panel stays open with empty fields for another attempt.
        DevModeLogin::Self()->ResetLoginPanel();
        LogDevMode("<color=red> Login Failed - No Internet Connection </color>");
        Tell(DevModeLogin::Self(), kDevModeTitle, "ERROR_MESSAGE_0", {}, "CLOSE");
    });
    DownloaderManager::Self()->InternetConnectionAvailableCheck([signIn](bool isConnected) {
        // This stands outside the guarded part, because the loading panel must go away even if the
        // sign-in was cancelled meanwhile; `signIn` then does nothing.
        if (auto* dialogs = ModalManager::Self()) dialogs->HideLoadingPanel();
        signIn(isConnected);
    });
}

void DevModeManager::ShowLoginResult(bool isAdmin) {
    DevModeLogin::Self()->ResetLoginPanel();
    if (!isAdmin) {
        LogDevMode("Dev Mode not activated: Login error");
        return Tell(kDevModeTitle, "SIDE_MENU_EXTENTION_DEV_MODE_LOGIN_ERROR");
    }
    isDevModeEnabled = true;
    LogDevMode("Login successed. Dev Mode Activated!");
    // The sign-in panel stays behind this message and closes when the message is dismissed.
    Tell(this, kDevModeTitle, "SIDE_MENU_EXTENTION_DEV_MODE_MESSAGE_ACTIVATE_SUCCESS",
         [this] { OnCloseButtonClicked(); });
}

void RegisterDeveloperPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<HiddenButton>("HiddenButton");
    panels.AddComponent<DevModeManager>("DevModeManager");
    panels.AddComponent<DevModeLogin>("DevModeLogin");
    panels.AddComponent<EditorToolsPanel>("EditorToolsPanel");
    panels.AddComponent<ToolEditorSection>("ToolEditorSection");
    panels.AddComponent<ToolEditorSectionEntry>("ToolEditorSectionEntry");
    panels.AddComponent<PresetSaveDataEntryUI>("PresetSaveDataEntryUI");
}

void AddDeveloperMode(engine::Object& scene) {
    engine::Panels::Self().Load(
        "DevMode", engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, "DevMode", layers::kStart + 1));
    AddScreen<DevModeLogin>(scene, "DevModeLogin", layers::kUserPanel + 1);
    AddScreen<EditorToolsPanel>(scene, "DevModeTools", layers::kSideMenu + 2);
}

}  // namespace ostrel
