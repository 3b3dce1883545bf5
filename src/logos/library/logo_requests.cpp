#include "logos/library/logo_requests.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/net/address.h"
#include "foundation/log_manager.h"

namespace ostrel::logo_requests {
namespace {

constexpr std::string_view kPlainMarks = "-_";

}  // namespace

bool IsPlain(std::string_view text) {
    return !text.empty() && Encoded(text) == text;
}

std::string Encoded(std::string_view addressPart) {
    return engine::PercentEncoded(addressPart, kPlainMarks);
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
