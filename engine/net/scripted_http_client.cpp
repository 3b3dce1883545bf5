#include "engine/net/scripted_http_client.h"

#include <stdexcept>

namespace engine {

struct ScriptedHttpClient::Call final : HttpCall {
    float UploadProgress() const override { return arrived ? 1.f : 0.f; }
    float DownloadProgress() const override { return client ? 0.f : 1.f; }
    bool IsRunning() const override { return client != nullptr; }
    void Abort() override {
        if (!client) return;
        answer = nullptr;
        Leave();
    }
    void Leave() {
        auto& calls = client->m_calls;
        client = nullptr;
        auto place = std::find_if(calls.begin(), calls.end(), [this](const auto& call) { return call.get() == this; });
        std::shared_ptr<Call> alive = std::move(*place);  // the list may hold the last reference
        calls.erase(place);
    }

    ScriptedHttpClient* client = nullptr;
    HttpRequest request;
    HttpAnswer answer;
    HttpReply reply;
    int polls = 1;
    bool arrived = false;
    bool held = false;
};

ScriptedHttpClient::~ScriptedHttpClient() {
    for (auto& call : m_calls) call->client = nullptr;
}

std::shared_ptr<HttpCall> ScriptedHttpClient::Send(HttpRequest request, HttpAnswer answer) {
    auto call = std::make_shared<Call>();
    call->client = this;
    call->request = std::move(request);
    call->answer = std::move(answer);
    m_calls.push_back(call);
    return call;
}

void ScriptedHttpClient::Arrive(Call& call) {
    call.arrived = true;
    call.held = m_hold;
    if (m_delay) call.polls = m_delay(call.request);
    m_requests.push_back(call.request);
    if (!m_queue.empty()) {
        call.reply = std::move(m_queue.front());
        m_queue.pop_front();
    } else {
        call.reply = m_service ? m_service(call.request) : HttpReply::Answer(404);
    }
    if (call.reply.body.size() > call.request.sizeLimit) call.reply = HttpReply::TooLarge();
    if (m_lose > 0) {
        --m_lose;
        call.reply = HttpReply::Failure("the reply was lost");
    }
}

void ScriptedHttpClient::Poll() {
    auto calls = m_calls;  // an answer may send and abort
    for (auto& call : calls) {
        if (!call->IsRunning()) continue;
        if (!m_online) {
            call->reply = HttpReply::Failure("offline");
        } else {
            if (!call->arrived) Arrive(*call);
            if (call->held || --call->polls > 0) continue;
        }
        HttpAnswer answer = std::move(call->answer);
        call->Leave();
        if (answer) answer(call->reply);
    }
}

std::vector<HttpRequest> ScriptedHttpClient::HeldRequests() const {
    std::vector<HttpRequest> requests;
    for (const auto& call : m_calls)
        if (call->held) requests.push_back(call->request);
    return requests;
}

void ScriptedHttpClient::Release(size_t heldIndex) {
    for (auto& call : m_calls) {
        if (!call->held || heldIndex-- > 0) continue;
        call->held = false;
        call->polls = 1;
        return;
    }
    throw std::out_of_range("no such reply is held");
}

void ScriptedHttpClient::ReleaseAll() {
    for (auto& call : m_calls)
        if (std::exchange(call->held, false)) call->polls = 1;
}

}  // namespace engine
