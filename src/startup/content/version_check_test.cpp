#include "startup/content/version_check.h"

#include <gtest/gtest.h>

namespace ostrel {
namespace {

using enum MinVersionCheckResult;

TEST(CompareWithMinimum, Cases) {
    const struct {
        const char *version, *minimum;
        MinVersionCheckResult expected;
    } cases[] = {
        {"1.2.0", "1.2", VALID},   {"1.2.0", "1.2.1", NOT_VALID}, {"1.2.0", "1.1.9", VALID},
        {"1.2.0", "2", NOT_VALID}, {"1.10.0", "1.9", VALID},      {"1.2.0", "1.2.3.4", ERROR},
        {"1.2.0", "1.two", ERROR}, {"1.2.0", "", ERROR},          {"1.2.0.7", "1.0.0", ERROR},
    };
    for (const auto& [version, minimum, expected] : cases)
        EXPECT_EQ(CompareWithMinimum(version, minimum), expected) << version << " against " << minimum;
}

}  // namespace
}  // namespace ostrel
