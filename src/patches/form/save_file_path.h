#pragma once
#include <string>

namespace ostrel {

class ICloudSave;

std::string TeamIDOfSave(const ICloudSave& save);  // empty: it belongs to no team
// Empty without a name, and for one that is no plain file name.
std::string PathOfSaveFile(const ICloudSave& save, const std::string& fileName);

}  // namespace ostrel
