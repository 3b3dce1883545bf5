#pragma once
#include <memory>
#include <string>

#include "engine/core/text/dates.h"
#include "foundation/enums.h"
#include "savedata/base/save_file_info.h"
#include "savedata/base/workflow_status.h"

namespace ostrel {

// A kit or custom bundle that exists in the cloud and is not on this device. Never stored.
struct PreviewSaveData {
    std::string SaveID;
    std::string FormattedCode;
    std::string SaveDataName;
    std::shared_ptr<ostrel::RevisionData> RevisionData;
    std::shared_ptr<SaveMessageHistory> MessageHistory;
    Enums::CloudSaveType SaveType = Enums::CloudSaveType::TEAM;
    std::string OwnerID;
    WorkflowStatus WfStatus = WorkflowStatus::DEFAULT;
    Enums::CSPatchWorkflow CsPatchWf = Enums::CSPatchWorkflow::NONE;
    std::string CreationDate;
    std::string TeamID;
    std::string DuplicationCode;
    std::string ShopID;

    explicit PreviewSaveData(const SaveFileInfo& saveDataInfo);

    const std::string& GetSaveID() const { return SaveID; }
    const std::string& GetName() const { return SaveDataName; }
    std::shared_ptr<ostrel::RevisionData> GetRevisionData() const { return RevisionData; }
    std::shared_ptr<SaveMessageHistory> GetMessageHistory() const { return MessageHistory; }
    Enums::CloudSaveType GetSaveDataType() const { return SaveType; }
    const std::string& GetOwnerID() const { return OwnerID; }
    WorkflowStatus GetWfStatus() const { return WfStatus; }
    Enums::CSPatchWorkflow GetCSPatchWorkflowStatus() const { return CsPatchWf; }
    const std::string& GetDuplicationCode() const { return DuplicationCode; }
    const std::string& GetTeamID() const { return TeamID; }
    const std::string& GetFormattedCode() const { return FormattedCode; }
    const std::string& GetShopID() const { return ShopID; }

    std::string GetTeamName() const;  // empty while the store does not hold the team
    engine::Instant GetLatestWFStatusChangeDate() const;
    std::string GetSaveCodeToShow() const;
};

}  // namespace ostrel
