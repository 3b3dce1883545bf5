#pragma once
#include <cstdint>
#include <deque>
#include <map>

#include "engine/net/http.h"

namespace engine {

class CurlThread;

/// The real network. A thread of its own moves the bytes, so that neither a slow frame holds up a transfer nor a
/// transfer a frame; answers are given on the main thread all the same.
class CurlHttpClient final : public HttpClient {
public:
    CurlHttpClient();
    ~CurlHttpClient() override;

    std::shared_ptr<HttpCall> Send(HttpRequest request, HttpAnswer answer) override;
    void Poll() override;
    int ActiveCalls() const override { return static_cast<int>(m_calls.size()); }
    void Wait(double seconds) override;
    void SetOnline(bool online) override;

private:
    class Call;

    std::unique_ptr<CurlThread> m_thread;
    std::map<std::uint64_t, std::shared_ptr<Call>> m_calls;
    std::deque<std::pair<std::uint64_t, HttpReply>> m_answers;
    std::uint64_t m_lastNumber = 0;
    bool m_online = true;
};

}  // namespace engine
