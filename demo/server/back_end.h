#pragma once
#include <chrono>
#include <memory>

#include "engine/net/http.h"

namespace ostrel::server {

struct BackEndOptions {
    std::string content;                            // folder of the content pack
    std::string state;                              // folder that survives a restart; empty: nothing does
    std::string address = "http://127.0.0.1:8080";  // how clients reach this server, without a slash at the end
    std::function<std::chrono::system_clock::time_point()> now = [] { return std::chrono::system_clock::now(); };
    bool refusesStaleCommits = true;  // off: of two uploads of a save the later commit wins, as the protocol allows
};

/// All remote services of the application. It needs no network: a request comes in, a reply goes out. So a test can
/// run it in one process with the application, on simulated time:
///
///     BackEnd backEnd({.content = folder});
///     ScriptedHttpClient client([&](const HttpRequest& request) { return backEnd.Answer(request); });
class BackEnd {
public:
    explicit BackEnd(BackEndOptions options);
    ~BackEnd();

    /// From any thread. A reply that is a connection error stands for an answer that does not arrive, or only as far as
    /// its body goes. `delay` tells how long a test wants the answer to be held back.
    engine::HttpReply Answer(engine::HttpRequest request, std::chrono::milliseconds* delay = nullptr);

    void SetAddress(std::string address);

private:
    class Services;
    std::unique_ptr<Services> m_services;
};

}  // namespace ostrel::server
