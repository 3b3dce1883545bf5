#include "foundation/analytics/ostrel_analytics.h"

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/platform/application.h"
#include "foundation/analytics/web_request_analytics.h"
#include "foundation/analytics/web_view_analytics.h"
#include "foundation/configuration/app_config.h"
#include "foundation/log_manager.h"

namespace ostrel {

void OstrelAnalytics::SendAnalyticEvent(OstrelAnalyticCategory category, OstrelAnalyticAction action,
                                        const std::string& label, int value) {
    const std::string categoryName = engine::MemberName(category), actionName = engine::MemberName(action);
    if (LogManager::Self().LogAnalyticsEvents)
        engine::Log("Sending Analytic event: " + categoryName + " " + actionName + " " + label + " " +
                    engine::ToText(value));
    const AppConfig& config = AppConfig::Self();
    if (config.useGA3) SendUniversalAnalyticEvent(category, action, label, value);
    if (auto* channel = WebRequestAnalytics::Self(); channel && config.useGA4_MeasurementProtocol)
        channel->SendEvent(categoryName, actionName, label, value);
    if (auto* channel = WebViewAnalytics::Self(); channel && config.useGA4_WebView)
        channel->SendEvent(categoryName, actionName, label, value);
}

void OstrelAnalytics::SendUniversalAnalyticEvent(OstrelAnalyticCategory category, OstrelAnalyticAction action,
                                                 const std::string& label, int value) {
    if (auto* client = ILegacyAnalytics::Find())
        client->SendEvent(engine::MemberName(category), engine::MemberName(action), label, value);
}

void OstrelAnalytics::OnStart() {
    GetWorld().OnQuit().Add(this, [this] {
        const int seconds = static_cast<int>(GetWorld().GetClock().Time());
        engine::Application::Current().GetPreferences().SetInt(SessionTimeKeyName, seconds);
    });
    const DownloaderEnvironment selected = BuildSettings::Self().Environment;
    const bool isPermitted =
        std::find(permittedEnvironments.begin(), permittedEnvironments.end(), selected) != permittedEnvironments.end();
    if (enableAnalytics && isPermitted) ReportStart();
}

void OstrelAnalytics::ReportStart() {
    using Category = OstrelAnalyticCategory;
    using Action = OstrelAnalyticAction;
    engine::Preferences& preferences = engine::Application::Current().GetPreferences();
    if (preferences.Has(kClientId)) {
        SendAnalyticEvent(Category::Users, Action::OpenApp, preferences.GetText(kClientId));
        engine::Log("Analytics Setup: OK");
    }
    const int seconds = preferences.GetInt(SessionTimeKeyName);  // of the previous run
    if (seconds < 1) return;
    SendAnalyticEvent(Category::Users, Action::SessionTime, engine::ToText(seconds));
    preferences.SetInt(SessionTimeKeyName, 0);
}

}  // namespace ostrel
