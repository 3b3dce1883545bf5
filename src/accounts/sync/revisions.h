#pragma once
#include <memory>

#include "savedata/base/cloud_save.h"

// The approval of a revision archives the save that it was made from. Should the approval not hold, because another
// device has changed the revision, that one must still be there: so its archiving follows the revision into the cloud.
namespace ostrel {

std::shared_ptr<ICloudSave> FindParent(const ICloudSave& revision);          // on this device
std::shared_ptr<ICloudSave> FindUnsentRevision(const ICloudSave& archived);  // nothing: it has not just been archived

bool IsArchivingUnsent(const ICloudSave& save);
bool HasReplacedParent(const ICloudSave& revision);  // at its present status

// Without the revision, or its approval, the save that it was made from goes on. Gives that one when it had been
// archived.
std::shared_ptr<ICloudSave> BringBackParent(const ICloudSave& revision);
bool IsBroughtBack(const ICloudSave& parent);  // and nothing was said since

}  // namespace ostrel
