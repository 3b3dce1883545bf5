#include "engine/core/text/pattern.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"

namespace engine {
namespace {

TEST(Pattern, FindsGroupsAndReplaces) {
    Pattern tag("<(.*?)>(x)?");
    auto match = tag.Find("è <b>bold</b>");
    ASSERT_TRUE(match);
    EXPECT_EQ(match->start, 3u);
    EXPECT_EQ(match->groups, (std::vector<std::string>{"<b>", "b", ""}));
    EXPECT_EQ(tag.Replace("è <b>bold</b>!", ""), "è bold!");
    EXPECT_EQ(Pattern("\\d*").FindAll("é12").size(), 3u);  // before é, 12, the end
    EXPECT_TRUE(Pattern("(?i)\\bciTTÀ\\b").Matches("la città «eterna»"));
    EXPECT_FALSE(Pattern("a.b").Matches("a\nb"));
}

TEST(Pattern, SurvivesWhatOthersSend) {
    LogBook::Shared().Clear();
    EXPECT_FALSE(Pattern("(").Matches("("));
    EXPECT_TRUE(LogBook::Shared().Has(LogLevel::Error, "Faulty pattern ("));
    EXPECT_FALSE(Pattern("^(a+)+$").Matches(std::string(60, 'a') + "!"));
    EXPECT_TRUE(LogBook::Shared().Has(LogLevel::Warning, "gave up"));
    EXPECT_TRUE(Pattern("(?s)<p>(.*?)</p>").Matches("<p>" + std::string(300'000, 'x') + "</p>"));
    EXPECT_TRUE(
        Pattern("b").Matches("a\xFF"
                             "b"));
}

}  // namespace
}  // namespace engine
