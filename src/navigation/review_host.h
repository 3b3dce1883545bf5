#pragma once
#include "engine/core/component.h"
#include "review/review_host.h"

namespace ostrel {

// The start screen and the side menu, as the review screens use them.
class ReviewHost : public engine::Component, public IReviewHost {
public:
    void ShowModeSelection() override;
    void ToggleSideMenu() override;
    void HideSideMenu() override;
    void CompileSelectedTeamContentPanel() override;
    void ShowInSideMenu(const std::shared_ptr<ICloudSave>& save) override;
    void LeaveDeletedSave(const std::shared_ptr<ICloudSave>& save) override;
};

}  // namespace ostrel
