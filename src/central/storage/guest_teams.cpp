#include "central/storage/guest_teams.h"

#include "central/storage/save_data_adapter_club_shop.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"

namespace ostrel {
namespace {

// Set once a shop has taken over the guest's teams on this device.
constexpr const char* authUserOnThisDeviceKey = "AuthUserLoggenOnThisDevice";

bool HasSeenShop() {
    return engine::Application::Current().GetPreferences().Has(authUserOnThisDeviceKey);
}

std::vector<std::string> TeamFoldersOf(const ISaveDataAdapter& guest) {
    std::vector<std::string> folders = engine::ListFolders(guest.GetBaseFolder());
    std::erase_if(folders, [](const std::string& folder) {
        return engine::FileName(folder) == SaveDataAdapter_ClubShop::tempFolderName;
    });
    return folders;
}

}  // namespace

bool HasTeamsForFirstShop(const ISaveDataAdapter& guest) {
    return !HasSeenShop() && !TeamFoldersOf(guest).empty();
}

void GiveTeamsToFirstShop(ISaveDataAdapter& guest, const ISaveDataAdapter& shop) {
    if (HasSeenShop()) return;
    engine::Log("<color=#338446> First LOGIN of Authenticated user. Take Ownership of all guest data </color>");
    guest.CleanAllTempFiles({});
    for (const std::string& folder : TeamFoldersOf(guest)) {
        const std::string target = engine::JoinPath(shop.GetBaseFolder(), engine::FileName(folder));
        const engine::FileResult moved = engine::MoveFolder(guest.GetBaseFolder(), folder, target);
        if (!moved) engine::LogError(moved.message);
    }
    engine::Application::Current().GetPreferences().SetInt(authUserOnThisDeviceKey, 200);
}

}  // namespace ostrel
