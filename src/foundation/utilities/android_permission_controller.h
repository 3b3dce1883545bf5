#pragma once
#include <string>

#include "engine/core/component.h"
#include "engine/core/service.h"

namespace ostrel {

// The tablet's own dialogs for what a program may do. Desktops have none: there everything is granted.
class IRuntimePermissions : public engine::Service<IRuntimePermissions> {
public:
    virtual ~IRuntimePermissions() = default;
    virtual void Request(const std::string& permission) = 0;
    virtual bool IsGranted(const std::string& permission) = 0;
};

// Asks when the program starts; nothing waits for the answers.
class AndroidPermissionController : public engine::Component {
public:
    void OnStart() override;
};

}  // namespace ostrel
