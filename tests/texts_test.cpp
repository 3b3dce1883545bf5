// Every text key that code or panels name exists in the catalog, in both languages.
#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/records/json.h"
#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"
#include "foundation/texts/app_catalog.h"
#include "tests/sources.h"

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

// Keys travel through helpers, tables and members, so any text in capitals counts as one until it is listed as
// something else. One that ends in "_" is the beginning of keys.
TEST(Texts, EveryKeyInUseHasItsTexts) {
    const std::set<std::string> keys = Keys();
    std::set<std::string> others;
    for (const auto& line : engine::Split(engine::ReadFileOrEmpty("tests/not_text_keys.txt"), "\n"))
        others.emplace(line);
    const auto isKnown = [&](const std::string& word) {
        const auto next = keys.lower_bound(word);
        return others.contains(word) ||
               (next != keys.end() && (word.ends_with('_') ? next->starts_with(word) : *next == word));
    };
    const engine::Pattern inCode(R"x((?m)^\s*//.*(*SKIP)(*FAIL)|"([A-Z][A-Z0-9_]+)")x");
    const engine::Pattern inPanels(R"x(["|]@([^"|]+))x");
    int found = 0;
    const auto check = [&](const std::string& path, const engine::Pattern& pattern) {
        for (const auto& match : pattern.FindAll(engine::ReadFileOrEmpty(path))) {
            ++found;
            EXPECT_TRUE(isKnown(match.groups[1]))
                << match.groups[1] << " in " << path << ": give it its texts, or add it to tests/not_text_keys.txt";
        }
    };
    for (const std::string& path : engine::ListFilesBelow("src"))
        if (!IsTestCode(path)) check(path, inCode);
    for (const std::string& path : engine::ListFilesBelow("data/ui", "*.xml")) check(path, inPanels);
    EXPECT_GT(found, 0);
}

}  // namespace
}  // namespace ostrel
