#include "navigation/ui_manager.h"

#include "accounts/users/user_menu_behaviour.h"
#include "engine/core/text/numbers.h"
#include "engine/platform/application.h"
#include "engine/ui/interface.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/screens/layers.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "navigation/start/main_menu_behaviour.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "startup/content/connection.h"

namespace ostrel {

int UIManager::GetDragThreshold(int threshold, float dotsPerInch) {
    const double wanted = static_cast<double>(dotsPerInch) * threshold / 160;
    return wanted > threshold && wanted < std::numeric_limits<int>::max() ? static_cast<int>(wanted) : threshold;
}

void UIManager::OnWake() {
    DatabaseDictionariesHelper::Init();
}

void UIManager::OnStart() {
    using Analytics = OstrelAnalytics;
    if (!MainMenu) return;  // the log tells what is wrong with its file
    MainMenu->StartAnimation([this] { MainMenu->NavigateToPanel(MainMenuBehaviour::MenuPanels::MODESELECTION); });
    Analytics::SendAnalyticEvent(
        Analytics::OstrelAnalyticCategory::App, Analytics::OstrelAnalyticAction::AppVersion,
        "APP: " + engine::Application::Current().version + " DB: " + Connection::Self().CurrentDatabaseVersion);
}

// The user's button lies below the side menu, the panels that it opens above.
void UIManager::OnFrame() {
    if (!UserMenu) return;
    UserMenu->GetObject().GetInParents<engine::Canvas>()->order =
        UserMenu->ShowsPanel() ? layers::kUserPanel : layers::kUser;
}

}  // namespace ostrel
