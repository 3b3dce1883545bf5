#include "foundation/settings/settings_manager.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "engine/platform/process.h"
#include "foundation/configuration/configuration_manager.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/log_manager.h"
#include "foundation/text_catalog.h"

namespace ostrel {

namespace {

using LANGUAGE = CatalogManager::LANGUAGE;
constexpr LANGUAGE kLanguages[] = {LANGUAGE::it, LANGUAGE::en};  // in the order of the list

// Work that is nowhere else, or that others wait for, stays.
bool CanBeDeleted(const LocalSave& save) {
    constexpr int kInbox = 9, kArchived = 200;
    return save.syncStatus != Enums::CloudSyncStatus::EditedLocally && !save.isFromInbox &&
           save.workflowStatus != kInbox && save.workflowStatus != kArchived && !save.isRecent;
}

void LogDeletion(const std::string& text) {
    if (LogManager::Self().LogLocalDelete) engine::Log("[SETTINGS MANAGER] - " + text);
}

}  // namespace

void SettingsManager::OnWake() {
    back->onClick.AddPersistent(this, [this] { ClosePanel(); });
}

void SettingsManager::OpenPanel() {
    if (auto* host = ISettingsHost::Find()) host->OpenSettings();
}

void SettingsManager::ClosePanel() {
    if (auto* host = ISettingsHost::Find()) host->CloseSettings();
}

UISettingsOption& SettingsManager::GetOptionFromPool() {
    for (const auto& option : m_optionPool) {
        if (option->GetObject().IsActive()) continue;
        option->GetObject().SetActive(true);
        return *option;
    }
    m_optionPool.emplace_back(engine::Instantiate(*optionRow, *container)->Get<UISettingsOption>());
    m_optionPool.back()->ResetOption();
    return *m_optionPool.back();
}

void SettingsManager::Compile() {
    currentSelectedDays = 0;
    for (const auto& option : m_optionPool) {
        option->ResetOption();
        option->GetObject().SetActive(false);
    }
    auto* host = ISettingsHost::Find();
    GetOptionFromPool().Init(TextOf("VERSION"), engine::Application::Current().version);
    GetOptionFromPool().Init(TextOf("DB_VERSION"), host ? host->DatabaseVersion() : std::string());
    std::vector<std::string> languages;
    for (const LANGUAGE language : kLanguages) languages.push_back(CatalogManager::GetLanguageString(language));
    const int current = CatalogManager::currentLanguage() == LANGUAGE::en ? 1 : 0;
    GetOptionFromPool().Init(TextOf("OPTION_LANGUAGES"), current, std::move(languages),
                             [this](int index) { OnLanguageSelected(index); });
    if (!host || host->IsGuest()) return;
    GetOptionFromPool().Init(TextOf("OPTION_DELETE_SAVES"), TextOf("OPTION_DELETE"),
                             [this] { OnDeleteOldSavesClicked(); });
    GetOptionFromPool().Init(TextOf("OPTION_CLEAN_NOTIFICATIONS"), TextOf("OPTION_CLEAN"),
                             [this] { OnCleanNotificationsClicked(); });
}

// --- language

void SettingsManager::OnLanguageSelected(int index) {
    if (index >= 0 && index < static_cast<int>(std::size(kLanguages))) SetLanguage(kLanguages[index]);
}

void SettingsManager::SetLanguage(LANGUAGE language) {
    if (language == CatalogManager::currentLanguage()) return;
    if (auto* configuration = ConfigurationManager::Self()) {
        configuration->SetLanguageInPlayerPrefs(language);
        configuration->SetLanguage(language);
    }
    Compile();
    Tell("OSTREL_CUSTOM", "MODAL_CHANGE_LANG_RESTART_QVD");
}

// --- old saves

void SettingsManager::OnDeleteOldSavesClicked() {
    auto* host = ISettingsHost::Find();
    if (!host) return;
    std::vector<LocalSave> saves = host->LocalSaves();
    std::erase_if(saves, [](const LocalSave& save) { return !CanBeDeleted(save); });
    const auto kits = std::count_if(saves.begin(), saves.end(),
                                    [](const auto& save) { return save.type == Enums::CloudSaveType::KIT; });
    LogDeletion(engine::Format("trovati {0} kit eliminabili e {1} bundle eliminabili", kits,
                               static_cast<long>(saves.size()) - kits));
    OfferDeletion(std::move(saves));
}

void SettingsManager::OnDeleteAllSavesClicked() {
    auto* host = ISettingsHost::Find();
    if (!host) return;
    std::vector<LocalSave> saves = host->LocalSaves();
    std::erase_if(saves, [](const auto& save) { return save.syncStatus == Enums::CloudSyncStatus::EditedLocally; });
    OfferDeletion(std::move(saves));
}

void SettingsManager::OfferDeletion(std::vector<LocalSave> saves) {
    if (!saves.empty()) return DeleteAllLocalSaveData(std::move(saves));
    Tell("SETTINGS_DELETE_SAVE_DATA_NOT_FOUND", "SETTINGS_DELETE_SAVE_DATA_NOT_FOUND_CONTENT");
}

void SettingsManager::DeleteAllLocalSaveData(std::vector<LocalSave> saves) {
    const std::string question = engine::Format(TextOf("SETTINGS_DELETE_SAVE_DATA_CONTENT"), saves.size());
    const auto remove = [saves = std::move(saves)] {
        auto* host = ISettingsHost::Find();
        if (!host) return;
        for (const LocalSave& save : saves) {
            host->DeleteLocalSave(save);
            if (save.type == Enums::CloudSaveType::KIT)
                LogDeletion("Eliminazione Kit: " + save.name + " completata");
            else
                LogDeletion("Eliminazione Bundle: " + save.name + " completata");
        }
        LogDeletion("Tutte le brochure sono state correttamente eliminate");
        host->LeaveDeletedSaves();
    };
    AskBeforeDeleting(this, {"SETTINGS_DELETE_SAVE_DATA_TITLE", question, "CONFIRM", "CANCEL"}, remove);
}

// --- messages

void SettingsManager::OnCleanNotificationsClicked() {
    auto* host = ISettingsHost::Find();
    const int count = host ? host->UnreadMessages() : 0;
    if (count < 1) return Tell("SETTINGS_NOTIFICATION_NOT_FOUND_TITLE", "SETTINGS_NOTIFICATION_NOT_FOUND_CONTENT");
    const auto markRead = [] {
        if (auto* reader = ISettingsHost::Find()) reader->MarkMessagesRead();
    };
    Ask(this, {"SETTINGS_NOTIFICATION_TITLE", TextOf("SETTINGS_NOTIFICATION_CONTENT", count), "CONFIRM", "CANCEL"},
        markRead);
}

// --- without a row

void SettingsManager::OnCheckForUpdatesButtonPressed() {
    if (!engine::FileExists(launcher))
        return Tell("CHECK_UPDATES_WINDOWS_TITLE", "CHECK_UPDATES_WINDOWS_BODY_NO_LAUNCHER");
    const auto start = [path = launcher] {
        if (!engine::StartDetached({path})) return engine::LogError("Cannot start " + path);
        engine::Application::Current().Quit();
    };
    Ask(this, {"CHECK_UPDATES_WINDOWS_TITLE", "CHECK_UPDATES_WINDOWS_BODY", "CONTINUE", "CANCEL"}, start);
}

void SettingsManager::OnDaysDeleteUpdate(const std::string& text) {
    currentSelectedDays = 0;
    if (engine::Trim(text).empty()) return;
    const auto number = engine::Pattern(R"(-?\d+)").Find(text);
    const auto days = number ? engine::ParseInt(number->groups[0]) : std::nullopt;
    if (!days) return engine::LogWarning("Impossibile convertire " + text);
    currentSelectedDays = *days;
}

}  // namespace ostrel
