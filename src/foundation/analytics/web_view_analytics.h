#pragma once
#include <functional>
#include <string>

#include "engine/core/component.h"
#include "engine/core/findable.h"
#include "engine/core/service.h"

namespace ostrel {

// A hidden web page inside the program. Desktops have none: without it this channel is silent.
class IWebView : public engine::Service<IWebView> {
public:
    virtual ~IWebView() = default;
    virtual bool IsInitialized() = 0;
    virtual void Load(const std::string& address) = 0;
    virtual bool HasLoadedPage() = 0;
    virtual void Run(const std::string& script, std::function<void(const std::string& result)> answer) = 0;
};

// Lets the analytics page report our events.
class WebViewAnalytics : public engine::Component, public engine::Findable<WebViewAnalytics> {
public:
    void OnWake() override;
    void SendEvent(const std::string& category, const std::string& action, const std::string& label, int value);

private:
    engine::Routine Load(std::string link);
    engine::Routine Run(std::string script);
    std::string m_link;
    bool isFirstEvent = true;
};

}  // namespace ostrel
