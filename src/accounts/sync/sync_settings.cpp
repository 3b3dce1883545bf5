#include "accounts/sync/sync_settings.h"

#include "foundation/configuration/shipped_table.h"

namespace ostrel {

const SyncSettings& SyncSettings::Self() {
    static const SyncSettings settings = ReadShippedTable<SyncSettings>("BuildSettings.json");
    return settings;
}

}  // namespace ostrel
