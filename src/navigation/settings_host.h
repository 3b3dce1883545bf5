#pragma once
#include "engine/core/component.h"
#include "foundation/settings/settings_host.h"
#include "refdata/lookups.h"

namespace ostrel {

// What the settings panel, and others below, ask of the main scene.
class SettingsHost : public engine::Component, public ISettingsHost, public IAppMode {
public:
    void OpenSettings() override;
    void CloseSettings() override;
    std::string DatabaseVersion() override;
    bool IsGuest() override;
    std::vector<LocalSave> LocalSaves() override;
    void DeleteLocalSave(const LocalSave& save) override;
    void LeaveDeletedSaves() override;
    int UnreadMessages() override;
    void MarkMessagesRead() override;

    Enums::AppMode GetAppMode() override;
};

}  // namespace ostrel
