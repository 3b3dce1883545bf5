#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/records/record.h"

namespace ostrel {

class SavedataBase;

// One ancestor of a revision.
struct RevisionHistoryEntry {
    std::string ID;
    int Code = 0;
    std::string FormattedCode;
    int RevisionNumber = 0;
    std::string CreationDate;
    std::string ParentID;
    int ParentCode = 0;
    std::string ParentCodeFormatted;
    int ParentRevisionNumber = 0;

    bool IsOriginalParent() const { return ParentID.empty(); }
    JSON_FIELDS(ID, Code, FormattedCode, RevisionNumber, CreationDate, ParentID, ParentCode, ParentCodeFormatted,
                ParentRevisionNumber)
};

// Ties a revision to the save that it was made from and to the first save of its line.
struct RevisionData {
    std::string ParentID;  // empty: the save is no revision
    int ParentCode = 0;
    std::string ParentCodeFormatted;
    int RevisionNumber = 0;
    int ParentRevisionNumber = 0;
    std::string RootParentID;
    int RootParentCode = 0;
    std::string RootParentCodeFormatted;
    bool CreationProcedureSuccess = false;                               // the cloud has registered the revision
    std::vector<std::shared_ptr<RevisionHistoryEntry>> RevisionHistory;  // the first save first

    RevisionData() = default;
    // For a new revision of `parent`, whose own revision data may be absent.
    RevisionData(const SavedataBase& parent, const RevisionData* revisionOfParent);
    void SetRevisionCreationProcedureSucceded() { CreationProcedureSuccess = true; }

    JSON_FIELDS(ParentID, ParentCode, ParentCodeFormatted, RevisionNumber, ParentRevisionNumber, RootParentID,
                RootParentCode, RootParentCodeFormatted, CreationProcedureSuccess, RevisionHistory)
};

// Revision data read back from a file is never absent: what counts is its parent.
inline bool IsRevision(const std::shared_ptr<RevisionData>& data) {
    return data && !data->ParentID.empty();
}

}  // namespace ostrel
