#pragma once
#include <memory>

#include "engine/core/service.h"

// What the panels of the 3D configurator ask of the screens above them. An absent one does nothing.
namespace ostrel {

class SavedataCustomBundle;

// The menu of all saves: there a new design is put into a team, and a bundle goes into its workflow.
class ISavesMenu : public engine::Service<ISavesMenu> {
public:
    virtual ~ISavesMenu() = default;
    virtual void ToggleSideMenu() = 0;
    virtual void OnCustomFlowButtonPressed(const std::shared_ptr<SavedataCustomBundle>& bundle) = 0;
};

// The products of a kit, in the 2D configurator.
class IProductSwiper2D : public engine::Service<IProductSwiper2D> {
public:
    virtual ~IProductSwiper2D() = default;
    virtual bool IsLoading() = 0;
    virtual void ShowNextProduct() = 0;
    virtual void ShowPreviousProduct() = 0;
};

}  // namespace ostrel
