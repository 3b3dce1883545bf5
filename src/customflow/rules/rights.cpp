#include "customflow/rules/rights.h"

#include "accounts/users/ostrel_user_manager.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {

CustomFlowRights CustomFlowRights::Of(const SavedataCustomBundle& bundle) {
    const auto* accounts = OstrelUserManager::Self();
    return {accounts ? accounts->GetOwnUserType() : UserType::Guest, bundle.WFStatus, bundle.FollowSuggestions};
}

bool CustomFlowRights::CanEditProductDetails() const {
    return Is(UserType::Store, WorkflowStatus::DEFAULT) ||
           (Is(UserType::Store, WorkflowStatus::NEED_INFO) && !followSuggestions);
}

bool CustomFlowRights::CanEditPatchDetails() const {
    return CanEditProductDetails() || (Is(UserType::Custom, WorkflowStatus::REVIEW) && followSuggestions);
}

bool CustomFlowRights::CanEditVectorFile(const CustomPatchInfo& patch) const {
    return CanEditProductDetails() && !patch.GeneratedFromLogoLibrary && !patch.GeneratedFromVectorFile;
}

bool CustomFlowRights::CanSendMessage() const {
    return Is(UserType::Custom, WorkflowStatus::REVIEW) || Is(UserType::Store, WorkflowStatus::DEFAULT) ||
           Is(UserType::Store, WorkflowStatus::NEED_INFO);
}

bool CustomFlowRights::CanEditCustom() const {
    return status == WorkflowStatus::DEFAULT || Is(UserType::Custom, WorkflowStatus::REVIEW);
}

bool CustomFlowRights::CheckUserAndStatusForLogoLibraryOperations() const {
    if (user == UserType::Store) return status == WorkflowStatus::DEFAULT || status == WorkflowStatus::NEED_INFO;
    return (user == UserType::Custom || user == UserType::Lab) &&
           (status == WorkflowStatus::WAITING_REVIEW || status == WorkflowStatus::REVIEW);
}

}  // namespace ostrel
