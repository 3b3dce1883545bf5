// Every text key that code or panels name exists in the catalog, in both languages.
#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/records/json.h"
#include "engine/core/text/pattern.h"
#include "foundation/texts/app_catalog.h"

namespace ostrel {
namespace {

std::set<std::string> Keys() {
    const auto catalog = engine::json::Read<AppCatalog>(engine::ReadFileOrEmpty("data/texts/appCatalog.json"));
    std::set<std::string> keys;
    for (const CatalogKey& key : catalog.value().keys) {
        EXPECT_TRUE(keys.insert(key.key).second) << key.key << " stands twice";
        std::set<std::string> languages;
        for (const CatalogKeyEntry& entry : key.entries)
            if (!entry.value.empty()) languages.insert(entry.lang);
        EXPECT_EQ(languages, (std::set<std::string>{"en", "it"})) << key.key;
    }
    return keys;
}

TEST(Texts, EveryKeyInUseHasItsTexts) {
    const std::set<std::string> keys = Keys();
    const engine::Pattern inCode(R"x((?:GetValueByKey|SetTextFromCatalog|TextOf)\(\s*"([A-Z0-9_]+)"\s*[,)])x");
    const engine::Pattern inPanels(R"x(["|]@([^"|]+))x");
    int found = 0;
    const auto check = [&](const std::string& path, const engine::Pattern& pattern) {
        for (const auto& match : pattern.FindAll(engine::ReadFileOrEmpty(path))) {
            ++found;
            EXPECT_TRUE(keys.count(match.groups[1])) << match.groups[1] << " in " << path;
        }
    };
    for (const std::string& path : engine::ListFilesBelow("src", "*.cpp"))
        if (!path.ends_with("_test.cpp")) check(path, inCode);
    for (const std::string& path : engine::ListFilesBelow("src", "*.h")) check(path, inCode);
    for (const std::string& path : engine::ListFilesBelow("data/ui", "*.xml")) check(path, inPanels);
    EXPECT_GT(found, 0);
}

}  // namespace
}  // namespace ostrel
