#pragma once
#include <string>

#include "engine/core/records/record.h"

namespace ostrel {

// What the build settings say about the cloud sync service (data/tables/BuildSettings.json).
struct SyncSettings {
    static const SyncSettings& Self();  // read at the first call

    std::string SendToStoreMarker;  // agreed with the service: stands before the shop that receives a save
    JSON_FIELDS(SendToStoreMarker)
};

}  // namespace ostrel
