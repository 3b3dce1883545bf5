#pragma once
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/core/event.h"
#include "engine/core/records/named_enum.h"
#include "foundation/texts/app_catalog.h"

namespace ostrel {

// Every text that a user sees, by key, in the current language.
class CatalogManager {
public:
    NAMED_MEMBER_ENUM(LANGUAGE, BASED_ON_DEVICE = 0, en = 1, it = 2)

    // English where the language has no text; "[KEY]" where there is none at all.
    static std::string GetValueByKey(std::string_view key);
    static bool containKey(std::string_view key);
    // From the product-text catalog, which arrives with the content; no other language steps in.
    static std::string GetValueByKeyONLINE(std::string_view key);
    static std::string GetValueByKeyONLINE(std::string_view key, bool& found);

    static LANGUAGE LoadCatalogLanguage(LANGUAGE language);  // reads the file again
    static void LoadLanguage(LANGUAGE language);             // from the catalog in memory
    static void Init();
    static LANGUAGE currentLanguage() { return State().currentLanguage; }
    static std::string GetLanguageString(LANGUAGE language);  // "English"
    static engine::Event<>& LanguageChanged() { return State().languageChanged; }

    // The catalog in memory; a download replaces it, and its file.
    static AppCatalog& Catalog() { return State().appCatalog; }
    static std::string GetAppCatalogPersistentFilePath();
    static constexpr const char* catalogVersionPlayerPrefKey = "appCatalogVersion";

    // Column ("EN", "IT") to key to text.
    using OnlineDictionary = std::map<std::string, std::map<std::string, std::string, std::less<>>, std::less<>>;
    static void SetupOnlineDictionary(OnlineDictionary dictionary);
    static bool IsOnlineCatalogInitialized() { return State().isOnlineInitialized; }

    // Forgets everything, as at the start of the program.
    static void Reset();

private:
    struct Static {
        std::unordered_map<std::string, std::string> catalog;
        AppCatalog appCatalog;
        bool hasAppCatalog = false;
        bool isCatalogLoaded = false;
        LANGUAGE currentLanguage = LANGUAGE::BASED_ON_DEVICE;
        bool isOnlineInitialized = false;
        OnlineDictionary onlineDictionary;
        engine::Event<> languageChanged;
    };
    static Static& State();
    static void LoadAppCatalogJSON();
    static bool Parse(const std::string& text, const char* from);
};

}  // namespace ostrel
