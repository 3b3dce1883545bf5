#pragma once
#include <memory>

namespace ostrel {

class SavedataCustom;

// Asks, and leaves the custom flow and all behind it for the 3D configurator. There is no way back but the usual one.
void OpenCustomInConfigurator(const std::shared_ptr<SavedataCustom>& custom);

}  // namespace ostrel
