#pragma once
#include <deque>

#include "engine/net/http.h"

namespace engine {

/// Stands in for the network: a function or a queue gives the replies, and the test decides when they arrive.
class ScriptedHttpClient final : public HttpClient {
public:
    using Service = std::function<HttpReply(const HttpRequest&)>;

    /// Without a service every request is answered with 404.
    explicit ScriptedHttpClient(Service service = {}) : m_service(std::move(service)) {}
    ~ScriptedHttpClient() override;

    void SetService(Service service) { m_service = std::move(service); }
    /// The next requests get these replies, in order; the service is asked when none is left.
    void Enqueue(HttpReply reply) { m_queue.push_back(std::move(reply)); }
    /// How many calls of Poll the reply to each request takes; 1 unless set.
    void SetDelay(std::function<int(const HttpRequest&)> polls) { m_delay = std::move(polls); }

    /// While on, the service answers but its replies are kept until they are released, in any order.
    void HoldReplies(bool hold) { m_hold = hold; }
    std::vector<HttpRequest> HeldRequests() const;
    void Release(size_t heldIndex = 0);
    void ReleaseAll();
    /// The next requests reach the service, but the sender sees only a broken connection.
    void LoseReplies(int count) { m_lose = count; }

    /// Everything that reached the service, in order.
    const std::vector<HttpRequest>& Requests() const { return m_requests; }
    void ClearRequests() { m_requests.clear(); }

    std::shared_ptr<HttpCall> Send(HttpRequest request, HttpAnswer answer) override;
    void Poll() override;
    int ActiveCalls() const override { return static_cast<int>(m_calls.size()); }
    void Wait(double) override {}
    void SetOnline(bool online) override { m_online = online; }

private:
    struct Call;

    void Arrive(Call& call);

    Service m_service;
    std::function<int(const HttpRequest&)> m_delay;
    std::deque<HttpReply> m_queue;
    std::vector<HttpRequest> m_requests;
    std::vector<std::shared_ptr<Call>> m_calls;
    int m_lose = 0;
    bool m_hold = false;
    bool m_online = true;
};

}  // namespace engine
