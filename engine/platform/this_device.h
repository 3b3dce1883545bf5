#pragma once
#include <string>

namespace engine {

std::string DeviceName();      // the machine's name in the network
std::string DeviceLanguage();  // what the user has set: "it"; "en" when nothing is

double SecondsSinceStart();  // of this process, to a hundredth

}  // namespace engine
