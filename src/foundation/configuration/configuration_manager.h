#pragma once
#include "foundation/singleton.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

// Chooses the language when the program starts.
class ConfigurationManager : public Singleton<ConfigurationManager> {
public:
    CatalogManager::LANGUAGE defaultLanguage = CatalogManager::LANGUAGE::BASED_ON_DEVICE;  // when none was chosen
    static constexpr const char* playerPref_LangString = "QVD_LANG";

    void SetLanguage(CatalogManager::LANGUAGE language);
    void SetLanguageInPlayerPrefs(CatalogManager::LANGUAGE language);

protected:
    void Init() override;
};

}  // namespace ostrel
