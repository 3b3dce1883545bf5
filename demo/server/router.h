#pragma once
#include "demo/server/call.h"

namespace ostrel::server {

/// Finds the handler of a request by method and path.
class Router {
public:
    using Handler = std::function<HttpReply(const Call&)>;

    /// In a pattern such as "sync/PutImage/*/*" each "*" takes one part of the path, "**" at the end takes the rest.
    void On(std::string_view method, std::string_view pattern, Handler handler);
    bool Knows(const Call& call) const;  // its path, whatever the method
    /// 404 without a matching path, 405 when only the method differs.
    HttpReply Answer(Call call) const;

private:
    struct Route {
        std::string method;
        std::vector<std::string> pattern;
        Handler handler;
    };
    std::vector<Route> m_routes;
};

}  // namespace ostrel::server
