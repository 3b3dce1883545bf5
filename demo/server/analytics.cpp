#include "demo/server/analytics.h"

#include <algorithm>

#include "engine/core/records/reader.h"

namespace ostrel::server {

void Analytics::AddRoutes(Router& router) {
    const auto take = [this](const Call& call) {
        if (!engine::json::IsWellFormed(call.body, nullptr)) return Refused(400);
        m_events.push_back(call.body);
        if (m_events.size() > 1000) m_events.pop_front();
        return HttpReply::Answer(204);
    };
    router.On("POST", "analytics/mp/collect", take);
    router.On("POST", "analytics/debug/mp/collect", take);
    router.On("POST", "control/reported", [this](const Call& call) {
        const auto holds = [&](const std::string& event) { return event.find(call.body) != std::string::npos; };
        return std::ranges::any_of(m_events, holds) ? Json("{}") : Refused(404);
    });
}

}  // namespace ostrel::server
