#pragma once
#include <string>
#include <vector>

namespace ostrel {

class SavedataCustomBundle;

// Those of the custom flow, without dot.
std::vector<std::string> VectorExtensions();

// What a patch can be given: the vector files of all patches, then those among the attachments.
std::vector<std::string> PopulateVectorFileNames(const SavedataCustomBundle& bundle);
// What patches use or have replaced; such attachments cannot be deleted.
std::vector<std::string> VectorFilesAttached(const SavedataCustomBundle& bundle);
void ClearAllReplacedVectorData(SavedataCustomBundle& bundle);

}  // namespace ostrel
