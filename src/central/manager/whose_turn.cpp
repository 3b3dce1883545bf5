#include "central/manager/whose_turn.h"

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"

namespace ostrel {
namespace {

using UserType = OstrelUserData::UserType;

std::optional<UserType> CheckerOf(const ICloudSave& save) {
    const WorkflowStatus status = save.GetWorkflowStatus();
    const bool isInReview = status == WorkflowStatus::WAITING_REVIEW || status == WorkflowStatus::REVIEW;
    if (save.GetCloudSaveType() == Enums::CloudSaveType::CUSTOMBUNDLE)
        return isInReview ? std::optional(UserType::Custom) : std::nullopt;
    if (save.GetCloudSaveType() != Enums::CloudSaveType::KIT) return std::nullopt;
    const bool isForShop = save.GetCSPatchWorkflow() == Enums::CSPatchWorkflow::CSLAB;
    if (isInReview && (isForShop || save.GetCSPatchWorkflow() == Enums::CSPatchWorkflow::FORNITURA))
        return UserType::Lab;
    if (isForShop && status == WorkflowStatus::LAB_APPROVED) return UserType::Commercial;
    return std::nullopt;
}

}  // namespace

std::optional<UserType> WhoActsNext(const ICloudSave& save) {
    if (const auto checker = CheckerOf(save)) return checker;
    switch (save.GetWorkflowStatus()) {
        case WorkflowStatus::DEFAULT:
        case WorkflowStatus::NEED_INFO:
        case WorkflowStatus::REJECTED:
        case WorkflowStatus::REVIEW:  // by the shop itself
        case WorkflowStatus::COMMERCIAL_APPROVED:
        case WorkflowStatus::PATCHES_AVAILABLE:
            return UserType::Store;
        case WorkflowStatus::PUBLISHED:
        case WorkflowStatus::WAITING_PATCHES:
            return UserType::Lab;
        case WorkflowStatus::CUSTOM_APPROVED:
            return UserType::Custom;
        default:
            return std::nullopt;
    }
}

bool WaitsForUser(const ICloudSave& save) {
    const auto* accounts = OstrelUserManager::Self();
    return accounts && WhoActsNext(save) == accounts->GetOwnUserType();
}

bool IsCheckedByOthers(const ICloudSave& save) {
    const auto checker = CheckerOf(save);
    const auto* accounts = OstrelUserManager::Self();
    return checker && accounts && accounts->GetOwnUserType() != *checker;
}

bool StoreOnThisDevice(const std::shared_ptr<ICloudSave>& save) {
    GameplayManager& central = *GameplayManager::Self();
    const Enums::CloudSyncStatus status = save->GetCloudSyncStatus();
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save))
        return central.UpdateKitSavedata(kit, false, status, false);
    const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save);
    const auto team = central.CurrentSavedata().GetTeamBySaveID(save->GetID());
    return bundle && team && central.UpdateCustomBundleSavedata(bundle, team, false, status, false, false);
}

}  // namespace ostrel
