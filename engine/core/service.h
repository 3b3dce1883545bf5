#pragma once
#include <vector>

namespace engine {

// A call upwards. The lower folder declares an abstract class with just the calls that it needs; whoever derives from
// it is found as long as it lives, the newest first. Nobody there: Find() gives null, and the caller copes.
//
//     class ISideMenu : public engine::Service<ISideMenu> { public: virtual void Refresh() = 0; };
//     if (auto* menu = ISideMenu::Find()) menu->Refresh();
template <class Interface>
class Service {
public:
    static Interface* Find() { return s_living.empty() ? nullptr : static_cast<Interface*>(s_living.back()); }

    Service(const Service&) = delete;
    Service& operator=(const Service&) = delete;

protected:
    Service() { s_living.push_back(this); }
    ~Service() { std::erase(s_living, this); }

private:
    static inline std::vector<Service*> s_living;
};

}  // namespace engine
