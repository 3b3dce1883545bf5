#include "savedata/base/revision_data.h"

#include "savedata/base/savedata_base.h"

namespace ostrel {

RevisionData::RevisionData(const SavedataBase& parent, const RevisionData* revisionOfParent)
    : ParentID(parent.ID), ParentCode(parent.Code), ParentCodeFormatted(parent.CodeFormatted) {
    auto entry = std::make_shared<RevisionHistoryEntry>();
    entry->ID = parent.ID;
    entry->Code = parent.Code;
    entry->FormattedCode = parent.CodeFormatted;
    entry->CreationDate = parent.CreationDate;

    if (revisionOfParent && !revisionOfParent->ParentID.empty()) {
        const RevisionData& older = *revisionOfParent;
        RevisionNumber = older.RevisionNumber + 1;
        ParentRevisionNumber = older.RevisionNumber;
        RootParentID = older.RootParentID;
        RootParentCode = older.RootParentCode;
        RootParentCodeFormatted = older.RootParentCodeFormatted;
        RevisionHistory = older.RevisionHistory;
        entry->RevisionNumber = older.RevisionNumber;
        entry->ParentID = older.ParentID;
        entry->ParentCode = older.ParentCode;
        entry->ParentCodeFormatted = older.ParentCodeFormatted;
        entry->ParentRevisionNumber = older.ParentRevisionNumber;
    } else {
        RevisionNumber = 1;
        RootParentID = parent.ID;
        RootParentCode = parent.Code;
        RootParentCodeFormatted = parent.CodeFormatted;
    }
    RevisionHistory.push_back(std::move(entry));
}

}  // namespace ostrel
