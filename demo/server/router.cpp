#include "demo/server/router.h"

#include "engine/core/text/text.h"

namespace ostrel::server {

namespace {

bool Matches(const std::vector<std::string>& pattern, const std::vector<std::string>& path,
             std::vector<std::string>& places) {
    places.clear();
    for (size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] == "**") {
            places.insert(places.end(), path.begin() + static_cast<std::ptrdiff_t>(i), path.end());
            return true;
        }
        if (i >= path.size()) return false;
        if (pattern[i] == "*")
            places.push_back(path[i]);
        else if (pattern[i] != path[i])
            return false;
    }
    return pattern.size() == path.size();
}

}  // namespace

void Router::On(std::string_view method, std::string_view pattern, Handler handler) {
    m_routes.push_back({std::string(method), engine::Split(pattern, "/"), std::move(handler)});
}

bool Router::Knows(const Call& call) const {
    std::vector<std::string> places;
    return std::any_of(m_routes.begin(), m_routes.end(),
                       [&](const Route& route) { return Matches(route.pattern, call.path, places); });
}

HttpReply Router::Answer(Call call) const {
    bool known = false;
    for (const Route& route : m_routes) {
        if (!Matches(route.pattern, call.path, call.places)) continue;
        known = true;
        if (route.method == call.method) return route.handler(call);
    }
    return Refused(known ? 405 : 404);
}

}  // namespace ostrel::server
