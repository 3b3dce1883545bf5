#include "foundation/utilities/android_permission_controller.h"

#include "engine/core/log.h"

namespace ostrel {

void AndroidPermissionController::OnStart() {
    const std::string write = "android.permission.WRITE_EXTERNAL_STORAGE";
    const std::string read = "android.permission.READ_EXTERNAL_STORAGE";
    IRuntimePermissions* device = IRuntimePermissions::Find();
    if (device)
        for (const std::string& permission : {std::string("android.permission.POST_NOTIFICATIONS"), write, read})
            device->Request(permission);
    const auto state = [&](const std::string& permission) {
        return !device || device->IsGranted(permission) ? "True" : "False";
    };
    engine::Log(std::string("External Write: ") + state(write));
    engine::Log(std::string("External Read: ") + state(read));
}

}  // namespace ostrel
