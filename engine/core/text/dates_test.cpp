#include "engine/core/text/dates.h"

#include <gtest/gtest.h>

#include "engine/core/text/culture.h"

namespace engine {
namespace {

// A place with summer time, whatever the machine's own zone.
class Dates : public testing::Test {
protected:
    void SetUp() override { UseZone("Europe/Rome"); }
    void TearDown() override {
        m_previous.empty() ? unsetenv("TZ") : setenv("TZ", m_previous.c_str(), 1);
        tzset();
    }
    static void UseZone(const char* name) {
        setenv("TZ", name, 1);
        tzset();
    }

private:
    std::string m_previous = getenv("TZ") ? getenv("TZ") : "";
};

std::string Utc(std::optional<Instant> instant) {
    return instant ? ToUtcText(*instant) : "none";
}

TEST_F(Dates, ReadsWhatItWrites) {
    const char* text = "2024-03-05T07:08:09.1234567Z";
    EXPECT_EQ(Utc(ParseDate(text)), text);
    EXPECT_EQ(ToUtcText(Instant{}), "0001-01-01T00:00:00.0000000Z");
    EXPECT_EQ(Utc(ParseDate("0001-01-01T00:00:00.0000000Z")), ToUtcText(Instant{}));
    EXPECT_EQ(ToUtcText(ToInstant(std::chrono::system_clock::time_point())), "1970-01-01T00:00:00.0000000Z");
    EXPECT_EQ(ToGeneralText(*ParseDate(text)), "03/05/2024 07:08:09");
}

TEST_F(Dates, ReadsOtherForms) {
    const std::pair<const char*, const char*> cases[] = {
        {"2024-03-05", "2024-03-05T00:00:00.0000000Z"},
        {" 2024-03-05 07:08 ", "2024-03-05T07:08:00.0000000Z"},
        {"2024-03-05T07:08:09.5+02:00", "2024-03-05T05:08:09.5000000Z"},
        {"2024-03-05T07:08:09-0130", "2024-03-05T08:38:09.0000000Z"},
        {"03/05/2024 07:08:09", "2024-03-05T07:08:09.0000000Z"},
        {"2024-02-29", "2024-02-29T00:00:00.0000000Z"},
        {"2023-02-29", "none"},
        {"2024-13-01", "none"},
        {"2024-03-05T24:00:00", "none"},
        {"2024-03-05T07:08:09.Z", "none"},
        {"2024-03-05 noon", "none"},
        {"", "none"},
    };
    for (auto& [text, expected] : cases) EXPECT_EQ(Utc(ParseDate(text)), expected) << text;
    EXPECT_EQ(Utc(ParseDate("2024-07-01 02:00", Zone::Local)), "2024-07-01T00:00:00.0000000Z");
    EXPECT_EQ(Utc(ParseDate("2024-07-01T02:00Z", Zone::Local)), "2024-07-01T02:00:00.0000000Z");
}

TEST_F(Dates, ReadsExactPatterns) {
    struct Case {
        const char *text, *pattern, *expected;
    };
    const Case cases[] = {
        {"20240305070809", "yyyyMMddHHmmss", "2024-03-05T07:08:09.0000000Z"},
        {"2024030507080", "yyyyMMddHHmmss", "none"},
        {"+0240305070809", "yyyyMMddHHmmss", "none"},
        {"20240230070809", "yyyyMMddHHmmss", "none"},
        {"01/06/2024", "dd/MM/yyyy", "2024-06-01T00:00:00.0000000Z"},
        {"1/6/2024", "d/M/yyyy", "2024-06-01T00:00:00.0000000Z"},
        {"1/6/2024", "dd/MM/yyyy", "none"},
        {"1/1/11", "d/M/yy", "2011-01-01T00:00:00.0000000Z"},
        {"01/06/2024 ", "dd/MM/yyyy", "none"},
    };
    for (const Case& c : cases) EXPECT_EQ(Utc(ParseDateExact(c.text, c.pattern)), c.expected) << c.text;
}

TEST_F(Dates, KnowsLocalTimeAcrossSummerTime) {
    Instant summer = *MakeInstant(2024, 7, 1, 22, 30);
    EXPECT_EQ(FormatDate(summer, "yyyy-MM-dd HH:mm", Zone::Local), "2024-07-02 00:30");
    EXPECT_EQ(ToUtcText(StartOfDay(summer, Zone::Local)), "2024-07-01T22:00:00.0000000Z");
    EXPECT_EQ(Utc(MakeInstant(2024, 3, 31, 4, 0, 0, Zone::Local)), "2024-03-31T02:00:00.0000000Z");
    EXPECT_EQ(Utc(MakeInstant(2024, 3, 31, 1, 0, 0, Zone::Local)), "2024-03-31T00:00:00.0000000Z");
    EXPECT_DOUBLE_EQ(ToDays(summer - *MakeInstant(2024, 7, 1, 10, 30)), 0.5);
    EXPECT_EQ(FormatDate(summer, "yyyyMMdd_HHmmss_fff 'at' d MMM"), "20240701_223000_000 at 1 Jul");
}

TEST_F(Dates, CultureWritesAndReadsAsTheUserDoes) {
    Instant afternoon = *MakeInstant(2024, 3, 5, 14, 8);
    Culture english("en"), italian("it");
    EXPECT_EQ(english.ShortDateTime(afternoon), "05/03/2024 15:08");
    EXPECT_EQ(Culture("en-US").ShortDateTime(afternoon), "3/5/2024 3:08 PM");
    EXPECT_EQ(italian.ShortDateTime(afternoon), "05/03/2024 15:08");
    EXPECT_EQ(italian.ToFixed(1234.5f, 2), "1234,50");
    EXPECT_EQ(italian.ParseFloat("12,50"), 12.5f);
    EXPECT_EQ(italian.ParseFloat("12.50"), std::nullopt);
    EXPECT_EQ(english.ParseFloat("12,50"), std::nullopt);

    const std::pair<const char*, std::optional<float>> typed[] = {
        {"55,5", 55.5f}, {"55.50", 55.5f}, {"7", 7.0f}, {"1,234.5", std::nullopt}, {"1.234,5", std::nullopt}};
    for (const auto& [text, value] : typed) {
        EXPECT_EQ(english.ParseTyped(text), value) << text;
        EXPECT_EQ(italian.ParseTyped(text), value) << text;
    }
    EXPECT_EQ(english.ParseTyped("1,234"), std::nullopt) << "a thousand, or a little more than one";
    EXPECT_EQ(italian.ParseTyped("1,234"), 1.234f);
}

TEST_F(Dates, CultureOrdersNames) {
    Culture italian("it");
    std::vector<std::string> names{"Zeta", "SendToStore", "elfi", "Èlite", "alfa", "9ab", "Elfi"};
    std::stable_sort(names.begin(), names.end(), [&](auto& a, auto& b) { return italian.Less(a, b); });
    EXPECT_EQ(names, (std::vector<std::string>{"9ab", "alfa", "elfi", "Elfi", "Èlite", "SendToStore", "Zeta"}));
    EXPECT_TRUE(italian.StartsWith("e\u0300 vero", "è"));
    EXPECT_FALSE(italian.StartsWith("Alfa", "alfa"));
    EXPECT_EQ(italian.ToUpper("città"), "CITTÀ");
}

}  // namespace
}  // namespace engine
