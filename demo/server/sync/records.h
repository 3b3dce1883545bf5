#pragma once
#include "engine/core/records/record.h"

namespace ostrel::server {

enum class SaveType { Team, CustomBundle, Kit };

// Statuses that the service itself knows; the application knows the others.
enum class SaveStatus {
    Default = 0,
    Deleted = 1,
    Inbox = 9,
    LabApproved = 21,
    CustomApproved = 23,
    Published = 30,
    WaitingPatches = 31,
    VisibleInClubShop = 32,
    PatchesAvailable = 50,
    Completed = 100,
};

struct CallResults {
    int ResultCode = 200;
    int ErrorCode = 0;
    std::string ErrorString;
    JSON_FIELDS(ResultCode, ErrorCode, ErrorString)
};

struct SaveFileInfo {
    std::string ShopID, TeamID, SaveID;
    SaveType type = SaveType::Team;
    std::string FingerPrint, CreationDate, ModificationDate, CreationUser, ModificationUser;
    std::string CreationDeviceID, ModificationDeviceID, ModificationDeviceName;
    SaveStatus status = SaveStatus::Default;
    int CSPatchWorkflow = 0;
    int Code = 0;
    std::string CodePrefix, CodeFormatted;
    int version = 0;
    int serverVersion = 0;
    std::string Name;
    JSON_FIELDS(ShopID, TeamID, SaveID, (type, "SaveType"), FingerPrint, CreationDate, ModificationDate, CreationUser,
                ModificationUser, CreationDeviceID, ModificationDeviceID, ModificationDeviceName, (status, "WFStatus"),
                CSPatchWorkflow, Code, CodePrefix, CodeFormatted, (version, "__v"), (serverVersion, "__vServer"), Name)
};

struct TocOptions {
    std::string TargetShop;
    std::vector<int> States;
    bool IncludeTeams = false;
    std::vector<int> PatchWorkflows;
    std::vector<int> SaveType;
    JSON_FIELDS(TargetShop, States, IncludeTeams, PatchWorkflows, SaveType)
};

/// All JSON requests; each has some of these fields.
struct SyncRequest {
    std::string BearerToken, SaveId, ImageName, TeamId;
    std::vector<TocOptions> Options;
    SaveFileInfo FileInfo;
    bool IsNewRevision = false;
    std::string RootSaveID, ParentSaveID, NewRevisionSaveID;
    JSON_FIELDS(BearerToken, SaveId, ImageName, TeamId, Options, FileInfo, IsNewRevision, RootSaveID, ParentSaveID,
                NewRevisionSaveID)
};

/// What the service reads of a save. The rest is the application's own business.
struct PayloadFacts {
    struct File {
        std::string FileName;
        JSON_FIELDS(FileName)
    };
    struct Revision {
        std::string ParentID;
        JSON_FIELDS(ParentID)
    };
    std::string ID, Name, kitName;
    std::vector<File> RelatedFileInfos;
    Revision RevisionData;
    JSON_FIELDS(ID, Name, kitName, RelatedFileInfos, RevisionData)
};

}  // namespace ostrel::server
