#pragma once
#include <string>

#include "engine/net/http.h"

// Requests to the content server. The client checks certificates always.
namespace ostrel {

inline engine::HttpRequest GetRequest(std::string address, double timeout = 0) {
    engine::HttpRequest request;
    request.address = std::move(address);
    request.timeout = timeout;
    return request;
}

// What a start waits for must not keep it waiting: seconds without a byte.
inline constexpr double kSmallRequestSilence = 10;

inline engine::HttpRequest GetSmallRequest(std::string address) {
    engine::HttpRequest request = GetRequest(std::move(address));
    request.stallLimit = kSmallRequestSilence;
    return request;
}

// What a start or a sign-in cannot do without is short. A bad proxy that lets a byte through every few seconds must not
// hold it up for ever: seconds for all of it.
inline constexpr double kShortAnswerTimeout = 120;

inline engine::HttpRequest GetShortRequest(std::string address) {
    engine::HttpRequest request = GetSmallRequest(std::move(address));
    request.timeout = kShortAnswerTimeout;
    return request;
}

// An answer of any other status may be an error page.
inline bool IsContent(const engine::HttpReply& reply) {
    return reply.Succeeded() && reply.status / 100 == 2;
}

inline std::string ErrorOf(const engine::HttpReply& reply) {
    return reply.error.empty() ? "status " + std::to_string(reply.status) : reply.error;
}

}  // namespace ostrel
