#pragma once
#include <memory>

#include "engine/core/service.h"

namespace ostrel {

class ICloudSave;

// What the review screens ask of the menus behind them.
class IReviewHost : public engine::Service<IReviewHost> {
public:
    virtual ~IReviewHost() = default;
    virtual void ShowModeSelection() = 0;  // on the start screen, also after an editor has closed
    virtual void ToggleSideMenu() = 0;
    virtual void HideSideMenu() = 0;
    virtual void CompileSelectedTeamContentPanel() = 0;
    // Opens the side menu on that kit or custom bundle.
    virtual void ShowInSideMenu(const std::shared_ptr<ICloudSave>& save) = 0;
    virtual void LeaveDeletedSave(const std::shared_ptr<ICloudSave>& save) = 0;
};

}  // namespace ostrel
