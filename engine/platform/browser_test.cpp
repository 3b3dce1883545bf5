#include "engine/platform/browser.h"

#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"

namespace engine {
namespace {

TEST(Browser, OpensOnlyWebPagesAndFolders) {
    TemporaryFolder folder;
    ASSERT_TRUE(WriteFileAtomically(folder / "program", "x"));
    const std::pair<std::string, bool> cases[] = {
        {"https://example.com/a?b=c#d", true},
        {"HTTP://example.com", true},
        {folder.Path(), true},
        {folder / "program", false},
        {folder / "missing", false},
        {"file://" + folder.Path(), false},
        {"javascript:alert(1)", false},
        {"https://", false},
        {"https:///etc", false},
        {"https://a b", false},
        {"https://a\n--option", false},
        {"--help", false},
        {"example.com", false},
        {"", false},
    };
    RecordingBrowser browser;
    for (auto& [target, allowed] : cases) {
        browser.opened.clear();
        EXPECT_EQ(browser.Open(target), allowed) << target;
        EXPECT_EQ(browser.opened.size(), allowed ? 1u : 0u) << target;
    }
}

TEST(Browser, OpensWhatIsSharedButNoPrograms) {
    TemporaryFolder folder;
    RecordingBrowser browser;
    for (const auto& [name, isAllowed] :
         {std::pair{"brochure.pdf", true}, {"order.XLSX", true}, {"a.desktop", false}}) {
        ASSERT_TRUE(WriteFileAtomically(folder / name, "x"));
        EXPECT_EQ(browser.OpenFile(folder / name), isAllowed) << name;
    }
}

}  // namespace
}  // namespace engine
