#include "foundation/analytics/http_request.h"

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/net/http.h"
#include "engine/platform/application.h"
#include "foundation/analytics/web_request_analytics.h"
#include "foundation/configuration/build_settings.h"

namespace ostrel {

void HttpRequest::OnStart() {
    if (onStart) SendScriptedEvent();
}

void HttpRequest::SendScriptedEvent() {
    const std::string typed = eventNameField ? eventNameField->GetText() : std::string();
    GA4::PayloadData payload = GA4::PayloadOf({typed.empty() ? eventName : typed, {.action = "test", .value = 1}});
    const std::string body = engine::json::Write(payload);
    engine::Log("Scripted payload:\n" + body);
    Post(body);
}

void HttpRequest::SendParametricEvent() {
    const GA4::PayloadData payload =
        GA4::PayloadOf({eventCategory, {.action = eventAction, .label = eventLabel, .value = eventValue}});
    const std::string body = engine::Replace(engine::json::Write(payload), "@", "");
    engine::Log("Parametric payload:\n" + body);
    Post(body);
}

void HttpRequest::Post(std::string body) const {
    const std::string& endpoint = BuildSettings::Self().AnalyticsEndpoint;
    if (endpoint.empty()) return engine::LogWarning("There is no analytics service to send events to.");
    const std::string address = endpoint + (isDebug ? "debug/" : "") + "mp/collect?api_secret=" + apiSecret +
                                "&measurement_id=" + measurementId;
    engine::Application::Current().Http().Send(
        {.method = "POST", .address = address, .headers = {}, .body = engine::HttpBytes{std::move(body)}},
        [](const engine::HttpReply& reply) { engine::Log(reply.Succeeded() ? "Form upload complete!" : reply.error); });
}

}  // namespace ostrel
