#pragma once
#include <memory>
#include <string>

#include "engine/core/records/record.h"
#include "savedata/base/revision_data.h"
#include "savedata/base/save_message_history.h"

namespace ostrel {

// How the cloud describes one save: an entry of its table of contents.
struct SaveFileInfo {
    std::string ShopID;
    std::string TeamID;  // for a team, its own ID
    std::string SaveID;
    int SaveType = 0;  // `Enums::CloudSaveType`
    std::string FingerPrint;
    std::string CreationDate;
    std::string ModificationDate;
    std::string CreationUser;
    std::string ModificationUser;
    std::string CreationDeviceID;
    std::string ModificationDeviceID;
    std::string ModificationDeviceName;
    int WFStatus = 0;         // `WorkflowStatus`
    int CSPatchWorkflow = 0;  // `Enums::CSPatchWorkflow`
    int Code = 0;
    std::string CodePrefix;
    std::string CodeFormatted;
    int syncVersion = 0;
    int serverVersion = 0;
    std::string Name;
    std::shared_ptr<ostrel::RevisionData> RevisionData = std::make_shared<ostrel::RevisionData>();
    std::shared_ptr<SaveMessageHistory> MessageHistory = std::make_shared<SaveMessageHistory>();
    std::string DuplicationCode;

    JSON_FIELDS(ShopID, TeamID, SaveID, SaveType, FingerPrint, CreationDate, ModificationDate, CreationUser,
                ModificationUser, CreationDeviceID, ModificationDeviceID, ModificationDeviceName, WFStatus,
                CSPatchWorkflow, Code, CodePrefix, CodeFormatted, (syncVersion, "__v"), (serverVersion, "__vServer"),
                Name, RevisionData, MessageHistory, DuplicationCode)
};

}  // namespace ostrel
