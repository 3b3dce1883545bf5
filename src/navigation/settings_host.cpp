#include "navigation/settings_host.h"

#include <set>

#include "accounts/users/ostrel_user_manager.h"
#include "accounts/users/user_menu_behaviour.h"
#include "clubshop/screen/inbox/inbox_club_shop_behaviour.h"
#include "customflow/screen/inbox_custom_flow_behaviour.h"
#include "navigation/app_mode.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "navigation/start/main_menu_behaviour.h"
#include "navigation/ui_manager.h"
#include "review/messages/message_thread.h"
#include "savedata/ostrel_savedata.h"
#include "startup/content/connection.h"

namespace ostrel {
namespace {

// Those whose unread messages an inbox counts for this user.
std::set<std::shared_ptr<SavedataBase>> SavesToNotifyOf() {
    using Mode = InboxClubShopBehaviour::CSInboxMode;
    std::set<std::shared_ptr<SavedataBase>> saves;
    for (const auto& bundle : InboxCustomFlowBehaviour::GetCFNotifications()) saves.insert(bundle);
    for (const Mode mode : {Mode::Fornitura, Mode::ClubShop})
        for (const auto& kit : InboxClubShopBehaviour::GetKitsToNotifyOf(mode)) saves.insert(kit);
    return saves;
}

}  // namespace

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
    int count = 0;
    for (const auto& save : SavesToNotifyOf()) count += UnreadMessagesOf(*save);
    return count;
}

void SettingsHost::MarkMessagesRead() {
    for (const auto& save : SavesToNotifyOf()) {
        if (UnreadMessagesOf(*save) == 0) continue;
        RaiseReadMark(*save, static_cast<int>(save->MessageHistory->MessageList.size()));
        StoreReadMarks(save);
    }
    if (auto* user = UserMenuBehaviour::Self()) user->SetNotificationBadges();
}

Enums::AppMode SettingsHost::GetAppMode() {
    return ostrel::GetAppMode();
}

}  // namespace ostrel
