#include "engine/core/text/numbers.h"

#include <gtest/gtest.h>

#include "engine/core/random.h"

namespace engine {
namespace {

TEST(Numbers, ReadsWholeNumbersStrictly) {
    const std::pair<const char*, std::optional<int32_t>> cases[] = {
        {" 42 ", 42},       {"+7", 7},     {"-7", -7},   {"2147483647", 2147483647},
        {"2147483648", {}}, {"", {}},      {"+-7", {}},  {"- 7", {}},
        {"7.0", {}},        {"1,000", {}}, {"0x10", {}}, {"7a", {}},
    };
    for (auto& [text, value] : cases) EXPECT_EQ(ParseInt(text), value) << text;
    EXPECT_EQ(IntOrZero("seven"), 0);
}

TEST(Numbers, ReadsDecimalsInThreeForms) {
    using Value = std::optional<float>;
    struct Case {
        const char* text;
        Value plain, thousands, any;
    };
    const Case cases[] = {
        {" -3.5 ", -3.5f, -3.5f, -3.5f},
        {"1e3", 1000.f, 1000.f, 1000.f},
        {".5", .5f, .5f, .5f},
        {"5.", 5.f, 5.f, 5.f},
        {"1,5", {}, 15.f, 15.f},
        {"1,234.5", {}, 1234.5f, 1234.5f},
        {"1.5,0", {}, {}, {}},
        {"(12)", {}, {}, -12.f},
        {"12-", {}, {}, -12.f},
        {"-12-", {}, {}, {}},
        {"¤ 12", {}, {}, 12.f},
        {"nan", {}, {}, {}},
        {"-inf", {}, {}, {}},
        {"1e99", {}, {}, {}},
        {"1e-99", 0.f, 0.f, 0.f},
        {"", {}, {}, {}},
        {"-", {}, {}, {}},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(ParseFloat(c.text), c.plain) << c.text;
        EXPECT_EQ(ParseFloat(c.text, NumberForm::Thousands), c.thousands) << c.text;
        EXPECT_EQ(ParseFloat(c.text, NumberForm::Any), c.any) << c.text;
    }
}

TEST(Numbers, WritesTheShortestTextThatReadsBack) {
    EXPECT_EQ(ToText(12.5f), "12.5");
    EXPECT_EQ(ToText(8.0f), "8");
    EXPECT_EQ(ToText(0.1f), "0.1");
    EXPECT_EQ(ToText(-0.0f), "0");
    EXPECT_EQ(ToText(100000.0f), "100000");
    EXPECT_EQ(ToText(0.0001), "0.0001");
    EXPECT_EQ(ToText(1e20), "1e+20");
    Random random(1);
    for (int i = 0; i < 20000; ++i) {
        auto bits = static_cast<uint32_t>(random.Bits());
        float value;
        std::memcpy(&value, &bits, sizeof value);
        if (!std::isfinite(value)) continue;
        ASSERT_EQ(ParseFloat(ToText(value)), value) << ToText(value);
    }
}

TEST(Numbers, RoundsTheDecimalText) {
    EXPECT_EQ(RoundHalfAway(3.05f, 1), 3.1f);  // its bits lie below the half
    EXPECT_EQ(RoundHalfAway(-7.25f, 1), -7.3f);
    EXPECT_EQ(RoundHalfAway(0.5f), 1.0f);
    EXPECT_EQ(RoundHalfAway(9.96f, 1), 10.0f);
    EXPECT_EQ(RoundHalfAway(0.04f, 1), 0.0f);
    EXPECT_EQ(RoundHalfEven(7.125f, 2), 7.12f);
    EXPECT_EQ(RoundHalfEven(2.5f), 2.0f);
    EXPECT_EQ(RoundHalfEven(3.5), 4.0);
    EXPECT_EQ(RoundHalfEven(2.51f), 3.0f);
    EXPECT_EQ(RoundHalfEven(0.5f), 0.0f);
}

TEST(Numbers, WritesFixedForms) {
    EXPECT_EQ(ToFixed(1234.5f, 2), "1234.50");
    EXPECT_EQ(ToFixed(-0.001f, 2), "0.00");
    EXPECT_EQ(ToFixed(999.996, 2), "1000.00");
    EXPECT_EQ(ToFixed(0.0f, 0), "0");
    EXPECT_EQ(ToGrouped(1234567.0, 3), "1,234,567.000");
    EXPECT_EQ(ToGrouped(-123.0f, 0), "-123");
    EXPECT_EQ(ToPadded(42, 7), "0000042");
    EXPECT_EQ(ToPadded(12345678, 7), "12345678");
    EXPECT_EQ(ToPadded(-5, 3), "-005");
}

}  // namespace
}  // namespace engine
