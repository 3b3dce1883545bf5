#pragma once
#include "engine/core/routine.h"
#include "engine/net/http.h"

namespace engine {

// In a routine:
//
//     const HttpReply reply = co_await ReplyTo(client, std::move(request));
//
// When the routine is stopped the request goes on, and its reply is dropped. Where it must end with the routine, or has
// to be watched, keep the call: `call` is set before the wait begins.
struct HttpWait : WaitAwaiter {
    std::shared_ptr<HttpReply> reply;
    HttpReply await_resume() { return std::move(*reply); }
};

inline HttpWait ReplyTo(HttpClient& client, HttpRequest request, std::shared_ptr<HttpCall>* call = nullptr) {
    struct State {
        HttpReply reply;
        bool answered = false;
    };
    auto state = std::make_shared<State>();
    // Nobody else looks at this reply, and a large one takes long to copy.
    auto started = client.Send(std::move(request), [state](const HttpReply& reply) {
        state->reply = std::move(const_cast<HttpReply&>(reply));
        state->answered = true;
    });
    if (call) *call = std::move(started);
    HttpWait wait;
    wait.wait.condition = [state] { return state->answered; };
    wait.reply = std::shared_ptr<HttpReply>(state, &state->reply);
    return wait;
}

}  // namespace engine
