#include "navigation/settings_host.h"

#include "accounts/users/ostrel_user_manager.h"
#include "accounts/users/user_menu_behaviour.h"
#include "navigation/app_mode.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "navigation/start/main_menu_behaviour.h"
#include "navigation/ui_manager.h"
#include "savedata/ostrel_savedata.h"
#include "startup/content/connection.h"

namespace ostrel {

void SettingsHost::OpenSettings() {
    UIManager::Self()->MainMenu->NavigateToPanel(MainMenuBehaviour::MenuPanels::SETTINGS);
}
void SettingsHost::CloseSettings() {
    UIManager::Self()->MainMenu->NavigateToPanel(MainMenuBehaviour::MenuPanels::MODESELECTION);
}

std::string SettingsHost::DatabaseVersion() {
    return Connection::Self().CurrentDatabaseVersion;
}

bool SettingsHost::IsGuest() {
    auto* users = OstrelUserManager::Self();
    return !users || users->IsGuest();
}

std::vector<LocalSave> SettingsHost::LocalSaves() {
    const int days = OstrelUserManager::Self()->GetDownloadableSaveDataDayTreshold();
    const bool isLimitKnown = days > 0;  // it comes with the configuration, which a start without network lacks
    const OstrelSavedata& all = GameplayManager::Self()->CurrentSavedata();
    std::vector<LocalSave> saves;
    const auto add = [&](const auto& save) {
        saves.push_back({save->GetCloudSaveType(), save->ID, save->GetName(true), save->Status,
                         static_cast<int>(save->WFStatus), save->IsFromInbox(),
                         !isLimitKnown || GameplayManager::IsSaveOlderThan(*save, days)});
    };
    for (const auto& kit : all.GetAllKits()) add(kit);
    for (const auto& bundle : all.GetAllCustomBundles()) add(bundle);
    return saves;
}

void SettingsHost::DeleteLocalSave(const LocalSave& save) {
    auto* central = GameplayManager::Self();
    if (const auto found = central->CurrentSavedata().GetSaveByID(save.saveId, save.type))
        central->DeleteLocalSaveData(found);
}

void SettingsHost::LeaveDeletedSaves() {
    if (auto* menu = UIManager::Self()->SideMenu.Get()) menu->ShowTab(SideMenuManager::Tab::NONE);
}

int SettingsHost::UnreadMessages() {
    const std::string reader = OstrelUserManager::Self()->GetOwnUsername();
    int count = 0;
    for (const auto& save : GameplayManager::Self()->CurrentSavedata().GetAllSaves())
        if (const auto history = save->GetMessageHistory()) count += history->GetUnreadMessages(reader);
    return count;
}

void SettingsHost::MarkMessagesRead() {
    auto* central = GameplayManager::Self();
    const std::string reader = OstrelUserManager::Self()->GetOwnUsername();
    for (const auto& save : central->CurrentSavedata().GetAllSaves()) {
        const auto history = save->GetMessageHistory();
        if (!history || history->GetUnreadMessages(reader) == 0) continue;
        history->SetReadAllMessages(reader);
        const auto team = central->CurrentSavedata().GetTeamBySaveID(save->GetID());
        central->AddOrUpdateSave(save, team ? team->ID : std::string(), false, save->GetCloudSyncStatus());
    }
    if (auto* user = UserMenuBehaviour::Self()) user->SetNotificationBadges();
}

Enums::AppMode SettingsHost::GetAppMode() {
    return ostrel::GetAppMode();
}

}  // namespace ostrel
