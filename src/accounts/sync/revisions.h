#pragma once
#include <memory>

#include "savedata/base/cloud_save.h"

// The approval of a revision archives the save that it was made from. Should the approval not hold, because another
// device has changed the revision, that one must still be there: so its archiving follows the revision into the cloud.
namespace ostrel {

std::shared_ptr<ICloudSave> FindParent(const ICloudSave& revision);          // on this device
std::shared_ptr<ICloudSave> FindUnsentRevision(const ICloudSave& archived);  // nothing: it has not just been archived

bool IsArchivingUnsent(const ICloudSave& save);
bool IsMade(const ICloudSave& save);  // approved, or on sale: what it was made from is not any more
bool IsMadeAt(const ICloudSave& save, WorkflowStatus status);

// Without the revision, the save that it was made from goes on. False: that one is not archived.
bool BringBackArchived(const std::shared_ptr<ICloudSave>& parent);
// So it does when the revision was never approved, as the cloud has it. Archivings that were sent stay.
void BringBackArchivedInVain(const std::shared_ptr<ICloudSave>& parent);
bool IsBroughtBack(const ICloudSave& parent);            // and nothing was said since
bool HasOnlyDeletedRevisions(const ICloudSave& parent);  // whose deletion has arrived

}  // namespace ostrel
