#pragma once
#include "engine/core/component.h"
#include "kitbuilder/services.h"

namespace ostrel {

// Leads the kit builder to the start screen and the side menu.
class KitBuilderHost : public engine::Component, public IKitBuilderHost {
public:
    void NavigateToKitBuilder(bool immediate, Action onComplete) override;
    void NavigateToModeSelection() override;
    void GoToConfigurator2D(std::shared_ptr<SavedataUniform> uniform, Action onClose) override;
    void OpenSideMenuToSaveKit() override;
    void OpenSideMenuToChooseCustom() override;
};

}  // namespace ostrel
