#include "customflow/screen/custom_editing.h"

#include "central/outdated/outdated_notice.h"
#include "configurator3d/core/custom_configurator_manager.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "customflow/screen/inbox_custom_flow_behaviour.h"
#include "foundation/dialogs/dialogs.h"
#include "review/review_host.h"

namespace ostrel {
namespace {

void LeaveForConfigurator(const std::shared_ptr<SavedataCustom>& custom) {
    CustomConfiguratorManager::Self()->CompileExistingCustom(custom, [](bool isOpen) {
        if (!isOpen) return;
        if (auto* inbox = InboxCustomFlowBehaviour::Self()) inbox->CloseWithUserPanel();
        if (auto* flow = CustomFlowBehaviour::Self()) flow->CloseCustomFlow(false);
        if (auto* host = IReviewHost::Find()) host->HideSideMenu();
    });
}

}  // namespace

void OpenCustomInConfigurator(engine::Owner owner, const std::shared_ptr<SavedataCustom>& custom) {
    Ask(owner, {"OSTREL_CUSTOM", CustomFlowBehaviour::Self()->BeforeLeaving(TextOf("EDIT_SETUP"))},
        [owner, custom] { OpenWhenUpToDate(owner, custom, LeaveForConfigurator); });
}

}  // namespace ostrel
