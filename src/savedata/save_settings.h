#pragma once
#include <string>

namespace ostrel {

// What the application's configuration decides about saves. Set once at start.
struct SaveSettings {
    int savedataVersion_team = 1;  // versions of new records
    int savedataVersion_kit = 1;
    int savedataVersion_customBundle = 1;
    int savedataVersion_custom = 2;
    double calculateFingerprintIterationTime = 8;  // milliseconds of hashing in one frame
    std::string customConfiguratorIgnoreMaxLogosAreaName = "tagwru";
    bool logProductSKUUpdate = false;
    bool logSetMessagesAsRead = false;

    static SaveSettings& Current();
};

}  // namespace ostrel
