#include "engine/net/http.h"

#include <strings.h>

namespace engine {

std::string_view HttpReply::Header(std::string_view name) const {
    for (const auto& [key, value] : headers)
        if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
    return {};
}

HttpReply HttpReply::Answer(int status, std::string body) {
    HttpReply reply;
    reply.status = status;
    reply.body = std::move(body);
    if (status >= 400) {
        reply.outcome = HttpOutcome::ProtocolError;
        reply.error = "HTTP status " + std::to_string(status);
    }
    return reply;
}

HttpReply HttpReply::Failure(std::string error) {
    HttpReply reply;
    reply.outcome = HttpOutcome::ConnectionError;
    reply.error = std::move(error);
    return reply;
}

HttpReply HttpReply::TooLarge() {
    HttpReply reply = Failure("the answer is too large");
    reply.isTooLarge = true;
    return reply;
}

}  // namespace engine
