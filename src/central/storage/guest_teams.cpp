#include "central/storage/guest_teams.h"

#include <algorithm>

#include "central/storage/save_data_adapter_club_shop.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/platform/application.h"
#include "savedata/base/workflow_status.h"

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

struct TeamStatus {
    WorkflowStatus WFStatus = WorkflowStatus::DEFAULT;
    JSON_FIELDS(WFStatus)
};

// What a guest deletes is never sent, and so stays on the disk.
bool IsDeleted(const std::string& folder) {
    const std::string path = engine::JoinPath(folder, engine::FileName(folder) + ".json");
    const auto team = engine::json::Read<TeamStatus>(engine::ReadFileOrEmpty(path));
    return team && team->WFStatus == WorkflowStatus::DELETED;
}

}  // namespace

bool HasTeamsForFirstShop(const ISaveDataAdapter& guest) {
    return !HasSeenShop() && !std::ranges::all_of(TeamFoldersOf(guest), IsDeleted);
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
