#include "central/manager/compatibility.h"

#include "foundation/configuration/app_config.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {

bool IsFullyCompatible(const SavedataCustom& custom) {
    return custom.savedataVersion >= AppConfig::Self().savedataMinVersion_custom;
}

bool IsFullyCompatible(const SavedataCustomBundle& bundle) {
    const auto& customs = bundle.GetCustoms();
    return bundle.savedataVersion >= AppConfig::Self().savedataMinVersion_customBundle &&
           std::all_of(customs.begin(), customs.end(), [](const auto& custom) { return IsFullyCompatible(*custom); });
}

}  // namespace ostrel
