#pragma once
#include <set>
#include <typeindex>
#include <vector>

#include "engine/core/ref.h"

namespace engine {

// The interfaces that somebody implements just now, once for each who does.
std::multiset<std::type_index>& OfferedServices();

// A call upwards. The lower folder declares an abstract class with just the calls that it needs; whoever derives from
// it is found as long as it lives, shown or hidden, the newest first. Nobody there: Find() gives null, and the caller
// copes.
//
//     class ISideMenu : public engine::Service<ISideMenu> { public: virtual void Refresh() = 0; };
//     if (auto* menu = ISideMenu::Find()) menu->Refresh();
template <class Interface>
class Service {
public:
    static Interface* Find() {
        for (auto newest = s_living.rbegin(); newest != s_living.rend(); ++newest) {
            auto* service = static_cast<Interface*>(*newest);
            // The memory of a destroyed component stays until the end of the frame.
            const auto* component = dynamic_cast<const Referable*>(service);
            if (!component || component->IsAlive()) return service;
        }
        return nullptr;
    }

    Service(const Service&) = delete;
    Service& operator=(const Service&) = delete;

protected:
    Service() {
        s_living.push_back(this);
        OfferedServices().emplace(typeid(Interface));
    }
    ~Service() {
        std::erase(s_living, this);
        OfferedServices().extract(typeid(Interface));
    }

private:
    static inline std::vector<Service*> s_living;
};

}  // namespace engine
