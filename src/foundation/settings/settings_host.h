#pragma once
#include <string>
#include <vector>

#include "engine/core/service.h"
#include "foundation/enums.h"

namespace ostrel {

// A kit or custom bundle on this device, as far as clearing up needs to know it.
struct LocalSave {
    Enums::CloudSaveType type = Enums::CloudSaveType::KIT;
    std::string saveId;
    std::string name;
    Enums::CloudSyncStatus syncStatus = Enums::CloudSyncStatus::Synced;
    int workflowStatus = 0;
    bool isFromInbox = false;
    bool isRecent = false;  // changed within the days that the user's saves stay on the device
};

// What the settings need of the subsystems above.
class ISettingsHost : public engine::Service<ISettingsHost> {
public:
    virtual ~ISettingsHost() = default;
    virtual void OpenSettings() = 0;   // the main menu shows their panel
    virtual void CloseSettings() = 0;  // and goes back to its first one
    virtual std::string DatabaseVersion() = 0;
    virtual bool IsGuest() = 0;

    virtual std::vector<LocalSave> LocalSaves() = 0;          // kits, then custom bundles
    virtual void DeleteLocalSave(const LocalSave& save) = 0;  // its files and its entry; the cloud keeps it
    virtual void LeaveDeletedSaves() = 0;                     // no panel may show them any more

    virtual int UnreadMessages() = 0;  // messages, not saves
    virtual void MarkMessagesRead() = 0;
};

}  // namespace ostrel
