#include "startup/content/platform_environment_data.h"

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "startup/content/log_time.h"

namespace ostrel {

const PlatformConfigData::Entry& PlatformConfigData::GetPlatformData(DownloaderEnvironment environment) const {
    switch (environment) {
        case DownloaderEnvironment::PRODUCTION:
            return PROD;
        case DownloaderEnvironment::DEVELOPMENT:
            return DEVELOP;
        case DownloaderEnvironment::ALPHA:
            return ALPHA;
        case DownloaderEnvironment::PRODUCTION2:
            return PROD2;
        case DownloaderEnvironment::INTERNAL_TEST_1:
            return INTERNAL_TEST_1;
        case DownloaderEnvironment::INTERNAL_TEST_2:
            return INTERNAL_TEST_2;
        case DownloaderEnvironment::EXTERNAL_TEST_1:
            return EXTERNAL_TEST_1;
        case DownloaderEnvironment::EXTERNAL_TEST_2:
            return EXTERNAL_TEST_2;
    }
    engine::LogError(LogTime() + " - ENV NOT FOUND, USE DEFAULT: ALPHA");
    return ALPHA;
}

}  // namespace ostrel

JSON_INSTANTIATE(ostrel::PlatformEnvironmentData)
JSON_INSTANTIATE(ostrel::PlatformConfigData)
