#include "logos/library/logo_requests.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/log_manager.h"

namespace ostrel::logo_requests {
namespace {

bool IsPlainCharacter(char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '_';
}

}  // namespace

bool IsPlain(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, IsPlainCharacter);
}

std::string Encoded(std::string_view addressPart) {
    constexpr const char* kDigits = "0123456789ABCDEF";
    std::string encoded;
    for (const char c : addressPart) {
        const auto byte = static_cast<unsigned char>(c);
        if (IsPlainCharacter(c))
            encoded += c;
        else
            encoded += {'%', kDigits[byte / 16], kDigits[byte % 16]};
    }
    return encoded;
}

bool IsAnswered(const engine::HttpReply& reply) {
    if (reply.outcome == engine::HttpOutcome::ConnectionError) return engine::Log("Network Error"), false;
    if (reply.status == 200) return true;
    if (reply.status == 401) engine::Log("Unauthorized - Token may be no longer valid");
    engine::Log(engine::TextHead(reply.body, 1000));
    return false;
}

void LogForBrowser(const std::string& line) {
    if (LogManager::Self().LogLogoLibraryBrowser) engine::Log(line);
}

}  // namespace ostrel::logo_requests
