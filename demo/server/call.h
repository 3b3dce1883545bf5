#pragma once
#include "engine/net/http.h"

namespace ostrel::server {

using engine::HttpReply;
using engine::HttpRequest;

/// A request as the services see it.
struct Call {
    explicit Call(HttpRequest request);

    std::string_view Header(std::string_view name) const;
    /// The first form field of that name; empty when there is none.
    std::string_view Field(std::string_view name) const;
    /// The token of "Authorization: Bearer …".
    std::string_view Bearer() const;

    std::string method;
    std::vector<std::string> path;  // decoded; a run of slashes counts as one
    std::string query;              // as sent, without "?"
    engine::HttpFields headers;
    engine::HttpFields form;
    std::string body;
    std::vector<std::string> places;  // what stood at each "*" of the route
};

std::string PercentDecoded(std::string_view text, bool plusIsBlank = false);

HttpReply Json(std::string body);
HttpReply Bytes(std::string body, std::string contentType);
HttpReply Refused(int status);

}  // namespace ostrel::server
