#include "customflow/screen/custom_editing.h"

#include "configurator3d/core/design_openings.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "customflow/screen/inbox_custom_flow_behaviour.h"
#include "foundation/dialogs/dialogs.h"
#include "review/review_host.h"

namespace ostrel {

void OpenCustomInConfigurator(const std::shared_ptr<SavedataCustom>& custom) {
    const auto leaveReview = [] {
        if (auto* inbox = InboxCustomFlowBehaviour::Self()) inbox->CloseWithUserPanel();
        if (auto* flow = CustomFlowBehaviour::Self()) flow->CloseCustomFlow(false);
        if (auto* host = IReviewHost::Find()) host->HideSideMenu();
    };
    CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    Ask(flow.WhileOpen(), flow.BeforeLeaving({"OSTREL_CUSTOM", "EDIT_SETUP"}),
        [custom, leaveReview] { OpenDesign(custom, leaveReview); });
}

}  // namespace ostrel
