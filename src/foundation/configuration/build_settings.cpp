#include "foundation/configuration/build_settings.h"

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"

namespace ostrel {

BuildSettings& BuildSettings::Self() {
    static BuildSettings settings = [] {
        std::string error;
        const std::string text = engine::ReadFileOrEmpty(engine::ShippedPath("tables/BuildSettings.json"));
        auto read = engine::json::Read<BuildSettings>(text, &error);
        if (!read) engine::LogError("The build settings cannot be read: " + error);
        return read.value_or(BuildSettings());
    }();
    return settings;
}

}  // namespace ostrel
