#pragma once
#include <string>

namespace ostrel {

class ICloudSave;

std::string TeamIDOfSave(const ICloudSave& save);  // empty: it belongs to no team
// Empty without a team or a name, and for a name that is no plain one.
std::string PathOfSaveFile(const ICloudSave& save, const std::string& fileName);

}  // namespace ostrel
