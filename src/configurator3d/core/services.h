#pragma once
#include "engine/core/service.h"

// What the 3D configurator asks of the panels above it. An absent one shows nothing.
namespace ostrel {

class IConfiguratorPanel : public engine::Service<IConfiguratorPanel> {
public:
    virtual ~IConfiguratorPanel() = default;
    virtual bool IsLoading() = 0;  // drags on the stage are ignored then
    virtual void ShowLogoLimitExceededModal() = 0;
};

}  // namespace ostrel
