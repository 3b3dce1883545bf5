#include "foundation/promise.h"

#include "engine/core/log.h"

namespace ostrel {

PromisePtr Promise::Create(std::string name) {
    auto chain = std::make_shared<Chain>();
    chain->steps.push_back(std::unique_ptr<Promise>(new Promise));
    Promise* step = chain->steps.back().get();
    step->chain = chain;
    step->_debugName = std::move(name);
    return PromisePtr(chain, step);
}

PromisePtr Promise::Create(Action body) {
    return Create()->Body(std::move(body));
}

PromisePtr Promise::AlwaysFulfill(std::string name) {
    return Create(std::move(name))->Body([](const PromisePtr& step) { step->Fulfill(); });
}

PromisePtr Promise::Body(Action action) {
    return act = std::move(action), Share(this);
}
PromisePtr Promise::SetName(std::string name) {
    return _debugName = std::move(name), Share(this);
}
PromisePtr Promise::ErrorBehaviour(ErrorHandling behaviour) {
    return errorBehaviour = behaviour, Share(this);
}
PromisePtr Promise::Catch(ErrorHandler handler) {
    return catchAction = std::move(handler), Share(this);
}
PromisePtr Promise::CatchAll(ErrorHandler handler) {
    return catchActionAll = std::move(handler), Share(this);
}

PromisePtr Promise::Next(PromisePtr step) {
    Debug("<color=#4ec7aa>Set next promise</color> " + _debugName + " -> " + step->_debugName);
    next = step.get();
    step->prev = this;
    const auto ours = chain.lock(), theirs = step->chain.lock();
    if (ours != theirs) {
        for (auto& moved : theirs->steps) {
            moved->chain = ours;
            ours->steps.push_back(std::move(moved));
        }
        theirs->steps.clear();
        theirs->joined = ours;
    }
    return Share(step.get());
}

PromisePtr Promise::Next(Action body) {
    const bool debugMode = std::exchange(_debugMode, false);  // a step without a name is no news
    PromisePtr step = Next(Create(std::move(body)));
    _debugMode = debugMode;
    return step;
}

PromisePtr Promise::Append(PromisePtr step) {
    FindLast()->Next(step->FindFirst());
    return step;
}

PromisePtr Promise::FindFirst() {
    Promise* first = this;
    while (first->prev) first = first->prev;
    return Share(first);
}

PromisePtr Promise::FindLast() {
    Promise* last = this;
    while (last->next) last = last->next;
    return Share(last);
}

void Promise::Run(Promise* step) {
    if (step->act) step->act(Share(step));
}

void Promise::Execute(std::function<void()> completion) {
    Debug("<color=#3278c1>Execute promise</color> " + _debugName);
    FindLast()->chainDone = std::move(completion);
    Run(FindFirst().get());
}

void Promise::Fulfill() {
    Debug("<color=#48a14a>Fulfill promise</color> " + _debugName);
    if (next) {
        Debug("<color=#3278c1>Execute promise</color> " + next->_debugName);
        return Run(next);
    }
    Debug("<color=#green>Invoke Chain Done</color>");
    if (chainDone) chainDone();
}

void Promise::Reject(int code, std::string message, std::any payload) {
    Debug("<color=red>Reject promise</color> " + _debugName);
    Reject(PromiseError{code, std::move(message), std::move(payload)});
}

void Promise::Reject(const PromiseError& error) {
    const PromisePtr self = Share(this), last = FindLast();
    if (catchAction) catchAction(error);
    if (last->catchActionAll) last->catchActionAll(error);
    if (errorBehaviour == ErrorHandling::continueChain && next) Run(next);
}

void Promise::Debug(const std::string& text) {
    if (_debugMode) engine::Log(text);
}

}  // namespace ostrel
