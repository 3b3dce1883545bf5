#pragma once
#include <deque>

#include "demo/server/router.h"

namespace ostrel::server {

/// Takes the application's reported events and keeps the latest for tests.
class Analytics {
public:
    void AddRoutes(Router& router);
    void Reset() { m_events.clear(); }
    const std::deque<std::string>& Events() const { return m_events; }

private:
    std::deque<std::string> m_events;
};

}  // namespace ostrel::server
