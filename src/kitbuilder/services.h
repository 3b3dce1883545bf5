#pragma once
#include <functional>
#include <memory>

#include "engine/core/service.h"

namespace ostrel {

struct SavedataUniform;

// The menus around the kit builder. The start screen shows and hides it as one of its panels.
class IKitBuilderHost : public engine::Service<IKitBuilderHost> {
public:
    using Action = std::function<void()>;
    virtual ~IKitBuilderHost() = default;
    virtual void NavigateToKitBuilder(bool immediate, Action onComplete) = 0;
    virtual void NavigateToModeSelection() = 0;
    virtual void GoToConfigurator2D(std::shared_ptr<SavedataUniform> uniform, Action onClose) = 0;
    virtual void OpenSideMenuToSaveKit() = 0;
    virtual void OpenSideMenuToChooseCustom() = 0;
};

}  // namespace ostrel
