#include "central/manager/old_version.h"

#include "foundation/dialogs/dialogs.h"
#include "startup/content/connection.h"

namespace ostrel {

bool RefuseIfVersionTooOld() {
    if (Connection::Self().NetworkMode() != Enums::NetworkModeEnum::OFFLINE_VERSION_TOO_OLD) return false;
    Tell("OSTREL_CUSTOM", "SERVICE_UNAVAILABLE_APPVERSION_TOO_OLD");
    return true;
}

}  // namespace ostrel
