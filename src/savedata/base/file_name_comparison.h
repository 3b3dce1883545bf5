#pragma once
#include <string>
#include <string_view>

namespace ostrel {

// Older saves name logo files with a time stamp at the end ("crest_20230105143000.png") or a marker for generated
// texts in one of two spellings.
bool AreFileNamesEqualIgnoreAdditionalInformations(std::string_view filename1, std::string_view filename2);
// Without folder and time stamp: "crest.png".
std::string RemoveDateFromFilename(const std::string& filename);

}  // namespace ostrel
