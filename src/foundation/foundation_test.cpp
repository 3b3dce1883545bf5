#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/headless.h"
#include "foundation/analytics/http_request.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/analytics/web_request_analytics.h"
#include "foundation/configuration/app_config.h"
#include "foundation/configuration/configuration_manager.h"
#include "foundation/texts/online_catalog.h"
#include "foundation/utilities/ostrel_utilities.h"
#include "foundation/utilities/string_sanitizer.h"

namespace ostrel {
namespace {

using LANGUAGE = CatalogManager::LANGUAGE;

class CatalogTest : public testing::Test {
protected:
    CatalogTest() { CatalogManager::Reset(); }
    ~CatalogTest() override { CatalogManager::Reset(); }
    void WriteCatalog(const std::string& keys) {
        ASSERT_TRUE(engine::WriteFileAtomically(CatalogManager::GetAppCatalogPersistentFilePath(),
                                                R"({"catalogVersion":"9","keys":[)" + keys + "]}"));
    }
    engine::Headless headless;
    engine::Preferences& preferences = headless.application.GetPreferences();
};

TEST_F(CatalogTest, TextsFallBackOnEnglishThenOnTheirKey) {
    WriteCatalog(R"({"key":"BOTH","entries":[{"lang":"en","value":"old"},{"lang":"en","value":"one\\ntwo"},
                    {"lang":"it","value":"uno"}]},
                    {"key":"ENGLISH","entries":[{"lang":"en","value":"only"}]},
                    {"key":"ITALIAN","entries":[{"lang":"it","value":"solo"}]})");
    int changes = 0;
    auto subscription = CatalogManager::LanguageChanged().Subscribe([&] { ++changes; });
    struct Case {
        LANGUAGE language;
        const char *both, *english, *italian;
    };
    for (const Case& c :
         {Case{LANGUAGE::en, "one\ntwo", "only", "[ITALIAN]"}, Case{LANGUAGE::it, "uno", "only", "solo"}}) {
        CatalogManager::LoadCatalogLanguage(c.language);
        EXPECT_EQ(CatalogManager::GetValueByKey("BOTH"), c.both);
        EXPECT_EQ(CatalogManager::GetValueByKey("ENGLISH"), c.english);
        EXPECT_EQ(CatalogManager::GetValueByKey("ITALIAN"), c.italian);
        EXPECT_EQ(CatalogManager::GetValueByKey(""), "[]");
    }
    CatalogManager::LoadCatalogLanguage(LANGUAGE::it);
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(preferences.GetText("appCatalogVersion"), "9");
}

TEST_F(CatalogTest, AnUpdatedProgramHasItsNewTextsBesideAnOlderFile) {
    WriteCatalog(R"({"key":"CANCEL","entries":[{"lang":"it","value":"Lascia stare"}]})");
    CatalogManager::LoadCatalogLanguage(LANGUAGE::it);
    EXPECT_EQ(CatalogManager::GetValueByKey("CANCEL"), "Lascia stare");
    EXPECT_EQ(CatalogManager::GetValueByKey("ALL"), "Tutti");
}

TEST_F(CatalogTest, AMissingOrBrokenFileIsReplacedByWhatShips) {
    CatalogManager::LoadCatalogLanguage(LANGUAGE::en);
    const std::string shipped = engine::ReadFileOrEmpty("data/texts/appCatalog.json");
    EXPECT_EQ(engine::ReadFileOrEmpty(CatalogManager::GetAppCatalogPersistentFilePath()), shipped);
    EXPECT_TRUE(preferences.Has("appCatalogVersion"));

    for (const char* keys : {"{\"key\":", ""}) {
        CatalogManager::Reset();
        WriteCatalog(keys);
        CatalogManager::LoadCatalogLanguage(LANGUAGE::it);
        EXPECT_FALSE(preferences.Has("appCatalogVersion")) << "so that the next configuration fetches a new one";
        CatalogManager::Init();  // as the start does then
        EXPECT_EQ(CatalogManager::GetValueByKey("ALL"), "Tutti") << keys;
    }
    EXPECT_TRUE(engine::LogBook::Shared().Has(engine::LogLevel::Error, "ERROR While parsing AppCatalog"));
}

TEST_F(CatalogTest, TheLanguageIsTheChosenOneElseThatOfTheDevice) {
    struct Case {
        int stored;
        const char* device;
        LANGUAGE language;
    };
    for (const Case& c : {Case{-1, "it", LANGUAGE::it}, Case{-1, "de", LANGUAGE::en}, Case{1, "it", LANGUAGE::en},
                          Case{0, "it", LANGUAGE::it}, Case{7, "en", LANGUAGE::en}}) {
        preferences.DeleteAll();
        if (c.stored >= 0) preferences.SetInt("QVD_LANG", c.stored);
        headless.application.deviceLanguage = c.device;
        engine::Object* object = headless.scene.AddChild("configuration");
        object->Add<ConfigurationManager>();
        EXPECT_EQ(CatalogManager::currentLanguage(), c.language) << c.stored << c.device;
        object->Destroy();
    }
}

TEST_F(CatalogTest, ProductTextsComeFromATable) {
    EXPECT_EQ(CatalogManager::GetValueByKeyONLINE("RED"), "[RED]");
    OstrelOnlineCatalog table;
    table.SaveDatabaseLines({"KEY,EN,IT", " RED ,Red, Rosso ", "RED,again,ancora", "short", "BLUE,Blue,Blu"});
    table.CompileForLoadingFromFile(CSVDatabaseType::SERVER);
    CatalogManager::SetupOnlineDictionary(table.CatalogDictionary);
    CatalogManager::LoadCatalogLanguage(LANGUAGE::it);
    EXPECT_EQ(CatalogManager::GetValueByKeyONLINE("RED"), "Rosso");
    EXPECT_EQ(CatalogManager::GetValueByKeyONLINE("BLUE"), "Blu");
    bool found = true;
    EXPECT_EQ(CatalogManager::GetValueByKeyONLINE("GREEN", found), "[GREEN]");
    EXPECT_FALSE(found);
    table.SaveDatabaseLines({"KEY,IT,EN", "RED,Rosso"});
    table.CompileForLoadingFromFile(CSVDatabaseType::SERVER);
    EXPECT_EQ(table.CatalogDictionary["IT"]["RED"], "Rosso") << "a short line keeps the columns that it has";
    table.SaveDatabaseLines({R"("KEY","EN")", R"("RED","Red, and more")"});
    table.CompileForLoadingFromFile(CSVDatabaseType::GOOGLESHEET);
    EXPECT_EQ(table.CatalogDictionary["EN"]["RED"], "Red, and more");
}

TEST(AppConfigTest, FileTypesByName) {
    AppConfig config = [] {
        AppConfig copy;
        copy.AllExtensionsInfo = AppConfig::Self().AllExtensionsInfo;
        return copy;
    }();
    config.OverrideAvailableExtensions({});
    struct Case {
        const char* name;
        bool supported, rendered, convertible, stuck;
    };
    for (const Case& c : {Case{"logo.PNG", true, true, false, false}, Case{"a.b.pdf", true, true, true, false},
                          Case{"logo.ai", true, false, true, false}, Case{"logo.cdr", true, false, false, true},
                          Case{"logo", false, false, false, false}, Case{"logo.exe", false, false, false, false}}) {
        EXPECT_EQ(config.IsSupportedExtension(c.name), c.supported) << c.name;
        EXPECT_EQ(config.IsSupportedFileForRendering(c.name), c.rendered) << c.name;
        EXPECT_EQ(config.IsSupportedVectorFileExtensionForConversion(c.name), c.convertible) << c.name;
        EXPECT_EQ(config.IsVectorFileWithoutConversionSupport(c.name), c.stuck) << c.name;
    }
    EXPECT_EQ(config.GetAvailableExtensions(false, false, false, true, false),
              (std::vector<std::string>{"pdf", "ai", "eps", "svg", "png", "jpg", "jpeg"}));
    config.OverrideAvailableExtensions({"PNG", "unknown"});
    EXPECT_EQ(config.SupportedExtensionsInfo.size(), 1u);
    EXPECT_EQ(config.GetBaseExtension("PNG"), "png");
    EXPECT_EQ(config.GetBaseExtension("pdf"), "");
}

TEST(UtilitiesTest, NamesAndCodesAreCleaned) {
    EXPECT_EQ(StringSanitizer::Sanitize("Logo_1 a.pdf"), "Logo_1 a.pdf");
    EXPECT_EQ(StringSanitizer::Sanitize("è-😀.pdf"), "____.pdf");
    EXPECT_TRUE(StringSanitizer::HasPercentEncodedCharacters("a%2Fb"));
    EXPECT_FALSE(StringSanitizer::HasPercentEncodedCharacters("a%2fb"));
    EXPECT_EQ(OstrelUtilities::RemoveWhitespaceAndTruncateBeforeLineSeparator("LG 10\\n03\r\n"), "LG10");
    EXPECT_EQ(OstrelUtilities::RemoveWhitespaceAndTruncateBeforeLineSeparator("LG 1003\n"), "LG1003");
}

TEST(UtilitiesTest, PicturesAreLaidOverEachOther) {
    using engine::Pixel;
    const auto make = [](Pixel pixel) { return engine::MakeShared<engine::Texture>(engine::Picture(2, 1, pixel)); };
    const auto clear = make({10, 20, 30, 0});
    EXPECT_EQ(OstrelUtilities::MergeOnWhiteBackground(clear, true)->Pixels().At(1, 0), (Pixel{255, 255, 255, 255}));
    const auto solid = make({10, 20, 30, 255});
    EXPECT_EQ(OstrelUtilities::MergeOnWhiteBackground(solid, false)->Pixels().At(0, 0), (Pixel{10, 20, 30, 255}));
    EXPECT_FALSE(solid) << "the top one is released";
    EXPECT_FALSE(OstrelUtilities::MergeTextures(clear, OstrelUtilities::GetWhiteTextureBackground(3, 1), true));
}

TEST(AnalyticsTest, EventsGoOutWithoutAddressesAndTheLastRunIsReportedOnce) {
    engine::Headless headless;
    headless.application.GetPreferences().SetInt("OstrelSessionTime", 42);
    AppConfig::Self().useGA4_MeasurementProtocol = true;
    BuildSettings::Self().AnalyticsEndpoint = "http://collect/";
    BuildSettings::Self().AnalyticsApiSecret = "s3cret";
    headless.scene.Add<WebRequestAnalytics>();
    headless.scene.Add<OstrelAnalytics>();
    headless.Step();
    using Category = OstrelAnalytics::OstrelAnalyticCategory;
    OstrelAnalytics::SendAnalyticEvent(Category::Share, OstrelAnalytics::OstrelAnalyticAction::PDFGenerated, "a@b");
    headless.Step();
    ASSERT_EQ(headless.http.Requests().size(), 2u);
    const auto body = [&](size_t i) { return std::get<engine::HttpBytes>(headless.http.Requests()[i].body).bytes; };
    EXPECT_NE(body(0).find(R"("action":"SessionTime","label":"42")"), std::string::npos) << body(0);
    EXPECT_NE(body(1).find(R"("label":"ab")"), std::string::npos) << body(1);
    EXPECT_EQ(headless.application.GetPreferences().GetInt("OstrelSessionTime"), 0);
    EXPECT_FALSE(engine::LogBook::Shared().Has(engine::LogLevel::Info, "s3cret"));

    auto* sender = headless.scene.Add<HttpRequest>();
    sender->isDebug = true;
    sender->eventCategory = "Test@", sender->measurementId = "G-1";
    sender->SendParametricEvent();
    sender->SendScriptedEvent();
    headless.Step();
    ASSERT_EQ(headless.http.Requests().size(), 4u);
    EXPECT_EQ(headless.http.Requests()[2].address, "http://collect/debug/mp/collect?api_secret=&measurement_id=G-1");
    EXPECT_NE(body(2).find(R"("name":"Test")"), std::string::npos) << body(2);
    EXPECT_NE(body(3).find(R"("name":"test_event")"), std::string::npos) << body(3);
    AppConfig::Self().useGA4_MeasurementProtocol = false;
    BuildSettings::Self() = {};
}

}  // namespace
}  // namespace ostrel
