#include "foundation/configuration/build_settings.h"

#include "foundation/configuration/shipped_table.h"

namespace ostrel {

BuildSettings& BuildSettings::Self() {
    static BuildSettings settings = ReadShippedTable<BuildSettings>("BuildSettings.json");
    return settings;
}

}  // namespace ostrel
