#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "engine/core/ref.h"

namespace engine {

// Who waits for an answer: a component or object (write `this`), or one of its requests. True while it still waits.
class Owner {
public:
    Owner(const Referable* owner) : Owner(owner, owner) {}
    explicit operator bool() const { return m_owner && m_request; }

private:
    friend class LatestRequest;
    Owner(const Referable* owner, const Referable* request)
        : m_owner(const_cast<Referable*>(owner)), m_request(const_cast<Referable*>(request)) {}
    Ref<Referable> m_owner, m_request;
};

// For what its owner asks again and again, where only the answer to the last question counts.
//
//     LatestRequest m_icon{this};
//
//     const Owner request = m_icon.Begin();
//     icons.Load(product, Guard(request, show), Guard(request, showPlaceholder));
class LatestRequest {
public:
    explicit LatestRequest(const Referable* owner) : m_owner(owner) {}
    Owner Begin() {
        Drop();
        return Current();
    }
    Owner Current() const { return {m_owner, m_current.get()}; }  // for further steps of the same request
    void Drop() { m_current = std::make_unique<Referable>(); }    // nobody waits for what is under way

private:
    const Referable* m_owner;
    std::unique_ptr<Referable> m_current = std::make_unique<Referable>();
};

template <class Function>
class Guarded {
public:
    Guarded(Owner owner, Function function, std::function<void()> otherwise)
        : m_owner(std::move(owner)), m_function(std::move(function)), m_otherwise(std::move(otherwise)) {}

    template <class... Values>
    requires std::is_invocable_v<Function&, Values...>
    void operator()(Values&&... values) const {
        if (m_owner) {
            if (IsSet(m_function)) m_function(std::forward<Values>(values)...);
        } else if (m_otherwise) {
            m_otherwise();
        }
    }

private:
    static bool IsSet(const auto&) { return true; }
    template <class Signature>
    static bool IsSet(const std::function<Signature>& function) {
        return static_cast<bool>(function);
    }
    Owner m_owner;
    mutable Function m_function;
    std::function<void()> m_otherwise;
};

// For answers that come later: without effect once the owner no longer waits. Then `otherwise` runs in its place, to
// give back what came with the answer.
//
//     bundles->GetCustomPrefab(metadata, Guard(this, [this](ModelPtr model) { Show(model); }), {});
template <class Function>
Guarded<Function> Guard(Owner owner, Function function, std::function<void()> otherwise = {}) {
    return {std::move(owner), std::move(function), std::move(otherwise)};
}

}  // namespace engine
