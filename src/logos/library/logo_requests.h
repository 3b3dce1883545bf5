#pragma once
#include <string>

#include "engine/net/http.h"

// What the requests to the logo library have in common.
namespace ostrel::logo_requests {

// Letters, digits, "-" and "_": ids and extensions come from the service and from other people's saves.
bool IsPlain(std::string_view text);
std::string Encoded(std::string_view addressPart);

// Whether the service has answered with 200. The log says why not.
bool IsAnswered(const engine::HttpReply& reply);

void LogForBrowser(const std::string& line);  // when its switch is on

}  // namespace ostrel::logo_requests
