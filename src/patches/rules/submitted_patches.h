#pragma once
#include "patches/rules/patch_grouping.h"

// What the shop handed to the laboratory: taking the snapshot, and going back to it.
namespace ostrel {

std::shared_ptr<SerializedKitPatchData> SerializePatches(const CSPatchList& patches);

// All patches as they were submitted, with their files: removed ones come back, added ones go. Products stay as they
// are.
void ResetAllPatchesToOriginal(SavedataKit& kit);
// One patch as it was submitted; areas that have joined it since return to the patch that they belonged to. False: the
// snapshot does not know the patch, and nothing has changed.
bool ResetSinglePatchToOriginal(const CSPatchData& patch);

}  // namespace ostrel
