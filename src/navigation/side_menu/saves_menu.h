#pragma once
#include "configurator3d/ui/services.h"
#include "engine/core/component.h"

namespace ostrel {

// What the 3D configurator sees of the side menu.
class SavesMenu : public engine::Component, public ISavesMenu {
public:
    void ToggleSideMenu() override;
    bool CanBeOpenedInCustomFlow(const std::shared_ptr<SavedataCustomBundle>& bundle) override;
    void OnCustomFlowButtonPressed(const std::shared_ptr<SavedataCustomBundle>& bundle) override;
};

}  // namespace ostrel
