#include "engine/core/text/text.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Text, CountsAndCutsInUnitsWithoutSplittingCharacters) {
    struct Case {
        std::string text;
        size_t units;
        size_t length;
        std::string head, tail, from;
    };
    const Case cases[] = {
        {"", 3, 0, "", "", ""},
        {"abc", 2, 3, "ab", "bc", "c"},
        {"abc", 9, 3, "abc", "abc", ""},
        {"né€", 2, 3, "né", "é€", "€"},
        {"a😀b", 2, 4, "a", "b", "b"},  // the face takes two units
        {"a😀b", 3, 4, "a😀", "😀b", "b"},
        {"\xFF\x41", 1, 2, "\xFF", "A", "A"},  // a broken byte is one character
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text + " " + std::to_string(c.units));
        EXPECT_EQ(TextLength(c.text), c.length);
        EXPECT_EQ(TextHead(c.text, c.units), c.head);
        EXPECT_EQ(TextTail(c.text, c.units), c.tail);
        EXPECT_EQ(TextFrom(c.text, c.units), c.from);
    }
}

TEST(Text, TrimsSplitsAndJoins) {
    EXPECT_EQ(Trim("\u00A0 \u3000a b\t\r\n\u2003"), "a b");
    EXPECT_EQ(Trim("  \n"), "");
    EXPECT_EQ(Trim("Forl\u00EC\u00A0\u00E8\u00A0 "), "Forl\u00EC\u00A0\u00E8");
    EXPECT_EQ(TrimStart("--a--", "-"), "a--");
    EXPECT_EQ(TrimEnd("--a--", "-"), "--a");
    EXPECT_TRUE(IsBlank(" \u2003"));
    EXPECT_EQ(Split("", "|"), std::vector<std::string>{""});
    EXPECT_EQ(Split("a||b|", "|"), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(Split("ab", ""), std::vector<std::string>{"ab"});
    EXPECT_EQ(Join({"a", "", "b"}, ", "), "a, , b");
    EXPECT_EQ(Replace("$$$1 $$$", "$$$", "x"), "x1 x");
}

TEST(Text, IgnoresCaseWithoutRegardToTheLanguage) {
    EXPECT_EQ(ToUpper("straße è i"), "STRAßE È I");
    EXPECT_EQ(ToLower("ÀÉ I"), "àé i");
    EXPECT_TRUE(EqualIgnoringCase("PerÒ", "peRò"));
    EXPECT_LT(CompareIgnoringCase("abc", "ABCD"), 0);
    EXPECT_GT(CompareIgnoringCase("b", "A"), 0);
    EXPECT_TRUE(ContainsIgnoringCase("Città di Como", "CITTÀ"));
    EXPECT_TRUE(IsNumeric(U'½') && !IsDecimalDigit(U'½') && IsDecimalDigit(U'٣'));
}

TEST(Text, FormatNeverFails) {
    EXPECT_EQ(Format("{0} ({1})", "Team", 3), "Team (3)");
    EXPECT_EQ(Format("{1}{0}{1}", 1.5f, true), "True1.5True");
    EXPECT_EQ(Format("{0} {5} {x} { {{0}}", "a"), "a {5} {x} { {0}");
    EXPECT_EQ(Format("{0}", "{0}"), "{0}");
}

}  // namespace
}  // namespace engine
