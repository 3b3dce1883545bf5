#pragma once
#include "accounts/users/ostrel_user_data.h"
#include "savedata/base/workflow_status.h"

namespace ostrel {

struct CustomPatchInfo;
class SavedataCustomBundle;

// What a user may do with a bundle where it stands now. Ask anew each time: status and switch change on the screen.
//
//     if (CustomFlowRights::Of(*bundle).CanEditPatchDetails()) …
struct CustomFlowRights {
    using UserType = OstrelUserData::UserType;

    UserType user = UserType::Guest;
    WorkflowStatus status = WorkflowStatus::DEFAULT;
    bool followSuggestions = false;

    // For the signed-in user; an agent who works for a shop counts as that shop.
    static CustomFlowRights Of(const SavedataCustomBundle& bundle);

    bool Is(UserType who, WorkflowStatus where) const { return user == who && status == where; }
    bool CanEditProductDetails() const;
    bool CanEditPatchDetails() const;
    bool CanEditVectorFile(const CustomPatchInfo& patch) const;
    bool CanEditFollowSuggestions() const { return Is(UserType::Store, WorkflowStatus::DEFAULT); }
    bool CanEditPatchNotes() const { return CanSendMessage(); }
    bool CanSendMessage() const;
    bool CanEditCustom() const;  // in the configurator
    bool CheckUserAndStatusForLogoLibraryOperations() const;
};

}  // namespace ostrel
