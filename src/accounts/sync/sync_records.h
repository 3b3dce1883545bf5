#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "accounts/users/ostrel_user_data.h"
#include "engine/core/records/record.h"
#include "savedata/base/save_file_info.h"
#include "savedata/ostrel_savedata.h"

// What the cloud sync service is sent and what it answers. Saves travel as they are stored on disk.
namespace ostrel {

struct CallResults {
    int ResultCode = 0;  // 200: success; 0: the reply had no results
    int ErrorCode = 0;
    std::string ErrorString;
    JSON_FIELDS(ResultCode, ErrorCode, ErrorString)
};

// --- requests

// One filter of the table of contents; an empty list filters nothing.
struct TOCOptions {
    std::string TargetShop;
    std::vector<WorkflowStatus> States;
    bool IncludeTeams = false;
    std::vector<Enums::CSPatchWorkflow> PatchWorkflows;
    std::vector<Enums::CloudSaveType> SaveType;
    JSON_FIELDS(TargetShop, States, IncludeTeams, PatchWorkflows, SaveType)

    // Shops see all that is theirs; the others what their work needs. Whoever adds a status says here who is sent it.
    static std::vector<TOCOptions> Of(OstrelUserData::UserType user);
};

struct RetrieveTOC_PostBody {
    std::string BearerToken;
    std::vector<TOCOptions> Options;
    JSON_FIELDS(BearerToken, Options)
};

struct RetrieveSave_PostBody {
    std::string BearerToken, SaveId;
    JSON_FIELDS(BearerToken, SaveId)
};

struct RetrieveImage_PostBody {
    std::string BearerToken, SaveId, ImageName;
    JSON_FIELDS(BearerToken, SaveId, ImageName)
};

// The save itself, as it is stored on disk, follows as "Payload".
struct PutSave_PostBody {
    std::string BearerToken;
    SaveFileInfo FileInfo;
    bool IsNewRevision = false;
    JSON_FIELDS(BearerToken, FileInfo, IsNewRevision)
};

struct EndTransaction_PostBody {
    std::string BearerToken;
    JSON_FIELDS(BearerToken)
};

struct AcceptSaveFromInbox_PutBody {
    std::string BearerToken, SaveId, TeamId;
    JSON_FIELDS(BearerToken, SaveId, TeamId)
};

struct RequestNewRevision_PostBody {
    std::string BearerToken, RootSaveID, ParentSaveID, NewRevisionSaveID;
    JSON_FIELDS(BearerToken, RootSaveID, ParentSaveID, NewRevisionSaveID)
};

// --- replies

struct TableOfContents {
    std::vector<SaveFileInfo> Saves;
    JSON_FIELDS(Saves)
};

struct RetrieveTOC_Response {
    CallResults Results;
    TableOfContents Payload;
    JSON_FIELDS(Results, Payload)
};

template <class Save>
struct SaveReply {
    CallResults Results;
    std::shared_ptr<Save> Payload;
    SaveFileInfo FileInfo;
    JSON_FIELDS(Results, Payload, FileInfo)
};

// One save as the service holds it.
struct SaveDataInfo {
    CallResults Results;
    SaveFileInfo FileInfo;
    std::shared_ptr<ICloudSave> Payload;  // of the kind that the file-info tells
    JSON_FIELDS(Results, FileInfo)
};

struct PutSave_Response {
    struct PutSave_ResponsePayload {
        std::string TransactionToken;
        JSON_FIELDS(TransactionToken)
    };
    CallResults Results;
    PutSave_ResponsePayload Payload;
    JSON_FIELDS(Results, Payload)
};

struct EndTransaction_APIResponse {
    CallResults Results;
    SaveFileInfo FileInfo;
    JSON_FIELDS(Results, FileInfo)
};

struct CodePrefixBinding_Entry {
    int csPatchWorkflow = 0;  // `Enums::CSPatchWorkflow`
    std::string codePrefix;
    JSON_FIELDS(csPatchWorkflow, codePrefix)
};

struct CodePrefixBinding_Payload {
    std::vector<CodePrefixBinding_Entry> Bindings;
    JSON_FIELDS(Bindings)
};

struct CodePrefixBinding_Response {
    CallResults Results;
    CodePrefixBinding_Payload Payload;
    JSON_FIELDS(Results, Payload)
};

struct AcceptInbox_Response {
    CallResults Results;
    JSON_FIELDS(Results)
};

struct NewRevisionRequest_Response {
    CallResults Results;
    JSON_FIELDS(Results)
};

}  // namespace ostrel
