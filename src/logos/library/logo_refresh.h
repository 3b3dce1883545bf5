#pragma once
#include <functional>
#include <memory>

// Brings the patches of a save in line with the logo library when it is opened for review: first the ids, then the
// vector files. Each step answers once; whoever opens the save shows the loading panel and tells of a failure.
namespace ostrel {

class SavedataCustomBundle;
class SavedataKit;

// Patches with a vector file and without an id get the one that the library has for that file. The caller stores the
// save when something has changed.
using LibraryIDsAction = std::function<void(bool isOk, bool isChanged)>;
void RefreshKitLogoLibraryID(LibraryIDsAction onComplete, const std::shared_ptr<SavedataKit>& kit);
void RefreshCustomLogoLibraryID(LibraryIDsAction onComplete, const std::shared_ptr<SavedataCustomBundle>& bundle);

// Patches with an id get the library's vector file where it differs from theirs. What was replaced is stored, also when
// another one fails.
void CheckAndDownloadInKitNewVectorIfHashIsOutdatedForAllPatches(std::function<void(bool isOk)> onComplete,
                                                                 const std::shared_ptr<SavedataKit>& kit);
void CheckAndDownloadInCustomNewVectorIfHashIsOutdatedForAllPatches(
    std::function<void(bool isOk)> onComplete, const std::shared_ptr<SavedataCustomBundle>& bundle);

}  // namespace ostrel
