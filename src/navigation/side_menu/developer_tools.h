#pragma once
#include <memory>

#include "engine/core/service.h"

namespace ostrel {

class ICloudSave;
class SavedataCustom;

// What the side menu asks of developer mode. While that is off, nothing opens.
class IDeveloperTools : public engine::Service<IDeveloperTools> {
public:
    virtual ~IDeveloperTools() = default;
    virtual bool IsAvailable() const = 0;
    // On a team, kit or custom bundle; with `custom`, on that design of the bundle.
    virtual void OpenToolsPanel(const ICloudSave& save, const SavedataCustom* custom) = 0;
    virtual void OpenPresetsPanelOnRightClick() = 0;
    virtual void ClosePanel() = 0;
};

}  // namespace ostrel
