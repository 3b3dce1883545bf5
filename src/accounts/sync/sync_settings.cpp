#include "accounts/sync/sync_settings.h"

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/records/json.h"

namespace ostrel {

const SyncSettings& SyncSettings::Self() {
    static const SyncSettings settings =
        engine::json::Read<SyncSettings>(engine::ReadFileOrEmpty(engine::ShippedPath("tables/BuildSettings.json")))
            .value_or(SyncSettings());
    return settings;
}

}  // namespace ostrel
