#include "foundation/configuration/configuration_manager.h"

#include "engine/core/log.h"
#include "engine/core/text/culture.h"
#include "engine/platform/application.h"

namespace ostrel {

using LANGUAGE = CatalogManager::LANGUAGE;

void ConfigurationManager::Init() {
    LANGUAGE language = defaultLanguage;
    const engine::Preferences& preferences = engine::Application::Current().GetPreferences();
    const int stored = preferences.GetInt(playerPref_LangString);
    const auto members = engine::AllMembers<LANGUAGE>();
    const bool isMember = std::find(members.begin(), members.end(), LANGUAGE{stored}) != members.end();
    if (preferences.Has(playerPref_LangString) && isMember) {
        language = LANGUAGE{stored};
        engine::Log("Lang in PlayerPref: " + engine::MemberName(language));
    }
    SetLanguage(language);
}

void ConfigurationManager::SetLanguage(LANGUAGE language) {
    if (language == LANGUAGE::BASED_ON_DEVICE) {
        const bool isItalian = engine::Application::Current().deviceLanguage.starts_with("it");
        language = isItalian ? LANGUAGE::it : LANGUAGE::en;
    }
    engine::Culture::Use(engine::MemberName(language));
    CatalogManager::LoadCatalogLanguage(language);
}

void ConfigurationManager::SetLanguageInPlayerPrefs(LANGUAGE language) {
    engine::Application::Current().GetPreferences().SetInt(playerPref_LangString, static_cast<int>(language));
}

}  // namespace ostrel
