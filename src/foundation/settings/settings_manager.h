#pragma once
#include "engine/core/fields.h"
#include "foundation/settings/settings_host.h"
#include "foundation/settings/ui_settings_option.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

// The settings panel: versions, language, and for those with an account two ways to clear up.
class SettingsManager : public engine::Component, public engine::TakesCancel {
public:
    void OpenPanel();
    void ClosePanel();
    void Compile();  // fills the rows anew, as each time it shows

    void SetLanguage(CatalogManager::LANGUAGE language);
    void OnDeleteOldSavesClicked();
    void OnCleanNotificationsClicked();

    // No row offers these.
    void OnDeleteAllSavesClicked();
    void OnCheckUpdateClicked() { OnCheckForUpdatesButtonPressed(); }
    void OnCheckForUpdatesButtonPressed();  // closes the application for the launcher that updates it
    void OnDaysDeleteUpdate(const std::string& text);
    int CurrentSelectedDays() const { return currentSelectedDays; }
    std::string launcher = "../Quandel Launcher.exe";  // beside the application's folder

    void OnWake() override;
    void OnEnable() override { Compile(); }
    bool OnCancel() override { return ClosePanel(), true; }

private:
    UISettingsOption& GetOptionFromPool();
    void OnLanguageSelected(int index);
    void OfferDeletion(std::vector<LocalSave> saves);
    void DeleteAllLocalSaveData(std::vector<LocalSave> saves);

    UI_PARTS(engine::Object, container);
    UI_PARTS(UI_ButtonBase, back);
    UI_PARTS(engine::Template, optionRow);
    std::vector<engine::Ref<UISettingsOption>> m_optionPool;
    int currentSelectedDays = 0;  // until the rows are filled anew
    UI_FIELDS(launcher)
};

}  // namespace ostrel
